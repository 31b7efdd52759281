/*
 * Describes competing companies, their products and their promotions as records, each built from a
 * table with a fill rule and a default for its fields. The records are separate classes and refer
 * to one another by plain values such as codes.
 */
import { asBoolean, ifAbsent, or } from './fill-rules';
import { record } from './record';
import { nowAsText } from './times';

/** A company that competes with the organisation. */
export class Company extends record({
  code: ifAbsent(''),
  name: ifAbsent(''),
  logo: ifAbsent(''),
  description: ifAbsent(''),
  website: ifAbsent(''),
  promotions: ifAbsent([]),
  established: ifAbsent(null),
  noOfEmployees: ifAbsent(0),
  strengths: ifAbsent([]),
  weaknesses: ifAbsent([]),
  createdAt: ifAbsent(nowAsText),
  updatedAt: ifAbsent(nowAsText),
  deletedAt: ifAbsent(null),
  timezone: ifAbsent(''),
  organizationID: or(''),
}) {}

/**
 * Starts with a price range from 0 to 0 and with null as its company, so check for null before
 * reading from company.
 */
export class CompetitorProduct extends record({
  code: ifAbsent(''),
  name: ifAbsent(''),
  image: ifAbsent(''),
  description: ifAbsent(''),
  organizationID: ifAbsent(''),
  categories: ifAbsent([]),
  price: ifAbsent({ rangeFrom: 0, rangeTo: 0 }),
  variant: ifAbsent(''),
  disabled: ifAbsent(false),
  createdAt: ifAbsent(nowAsText),
  updatedAt: ifAbsent(nowAsText),
  deletedAt: ifAbsent(null),
  deletedBy: ifAbsent(''),
  createdBy: ifAbsent(''),
  updatedBy: ifAbsent(''),
  company: ifAbsent(null),
}) {}

/**
 * Points to its company and product through companyCode and productCode. Dates default to empty
 * text here, not to the current time.
 */
export class CompetitorPromotion extends record({
  code: or(''),
  companyName: or(''),
  title: or(''),
  imageURL: or(''),
  type: or(''),
  typeLabel: or(''),
  displayLocation: or(''),
  startDate: or(''),
  endDate: or(''),
  isEndDateIndefinite: asBoolean,
  detail: or(''),
  createdAt: or(''),
  createdBy: or(''),
  updatedAt: or(''),
  updatedBy: or(''),
  organizationID: or(''),
  companyCode: or(''),
  productCode: or(''),
}) {}

/**
 * Carries the numbers of products and promotions instead of the items. Missing dates stay empty,
 * where Company falls back on nowAsText.
 */
export class CompetitorCompanySummary extends record({
  code: ifAbsent(''),
  name: ifAbsent(''),
  numOfProducts: ifAbsent(0),
  numOfPromotions: ifAbsent(0),
  strengths: ifAbsent([]),
  weaknesses: ifAbsent([]),
  disabled: ifAbsent(false),
  createdAt: ifAbsent(''),
  updatedAt: ifAbsent(''),
}) {}
