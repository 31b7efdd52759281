/*
 * Builds the records for sites and for what hangs on them: groups, supervisors, QR codes and
 * company facts. Each class comes from a table that pairs a field with the rule for filling it
 * from a source object. Larger records grow out of smaller ones through `extend`, while
 * `without(Site.fields, …)` takes over a table with some entries left out, so a change to a shared
 * table reaches the records derived from it.
 */
import { type Coordinates as CoordinatesData } from '@/domain/coordinates';
import { type Site as SiteData } from '@/domain/site';
import { type ValueOf } from '@/domain/value-of';

import { asBoolean, ifAbsent, or, unchanged } from './fill-rules';
import { extend, type FieldsOf, record, without } from './record';
import { dateOrNow, dateText, now } from './times';
import { User } from './user';

/**
 * A function rather than one ready `User`, because a user's times are taken when it is built, and
 * because a single shared object would carry a change from one site over to the next.
 */
const noUser = () => new User({});

/**
 * Has no fill rules: both numbers are required and are kept just as they are given.
 */
export class Coordinates implements CoordinatesData {
  constructor(
    public latitude: number,
    public longitude: number,
  ) {}
}

/**
 * The base table of `SiteCompact` and `Site`. A field added here also reaches `Site_Firebase`
 * through `Site.fields`, unless it is left out there by name.
 */
export class SiteMinimal extends record({
  siteID: or(''),
  name: or(''),
}) {}

export class SiteCompact extends extend(SiteMinimal, {
  address: or(''),
}) {}

/** A questionnaire that belongs to a site. */
export class SiteChild extends record({
  name: or(''),
  assignedQuestionnaire: or(''),
  isRequired: ifAbsent(true),
  dayLimit: or(1),
  assignedAuditor: or(''),
}) {}

/**
 * `implements` makes the compiler hold this table against the domain type. The two times are kept
 * as ISO texts, and since `dateText` throws for a text that is no time, one bad `createdAt` stops
 * the whole site from being built. An empty text or 0 counts as no time and gives the time of
 * filling.
 */
export class Site
  extends extend(SiteMinimal, {
    organizationID: or(''),
    subtitle: or(''),
    photoURL: or(''),
    country: or(''),
    province: or(''),
    city: or(''),
    locationName: or(''),
    address: or(''),
    coordinates: or<Coordinates | null>(null),
    assignedAuditor: or(''),
    emailTargets: or<string[]>([]),
    owner: or(''),
    departments: or({}),
    departmentList: or<string[]>([]),
    primaryDepartment: or(''),
    team: or([]),
    children: or<SiteChild[]>([]),
    signatures: or(0),
    isMultiSite: asBoolean,
    timezone: or<string | null>(null),
    utcOffset: ifAbsent<number | null>(null),
    radius: or(''),
    radiusCustom: ifAbsent(0),
    issueDefaultAssignedUser: or<string | null>(null),
    disabled: asBoolean,
    supervisors: or<string[]>([]),
    qrCodes: or({}),
    createdAt: dateText,
    createdBy: or(''),
    updatedAt: dateText,
    updatedBy: or(''),
  })
  implements FieldsOf<SiteData> {}

/**
 * The order matters: `name` stands after the spread and so replaces the rule from `Site`, which
 * would turn a missing name into ''.
 */
export class Site_Firebase extends record({
  ...without(Site.fields, 'siteID', 'organizationID', 'radiusCustom'),
  name: unchanged<string>(),
  reportsPerPeriod: or(-1),
}) {}

/** With the records that a site refers to. */
export class PopulatedSite extends extend(Site, {
  populated: or(() => ({
    team: [] as unknown[],
    owner: noUser(),
    departments: [] as unknown[],
    assignedAuditor: noUser(),
    updatedBy: noUser(),
    createdBy: noUser(),
  })),
  visibleDepartment: or({}),
  primaryAuditor: or(noUser),
  primaryTeam: or(noUser),
  modifiers: or({ isDepartmentsFiltered: false }),
}) {}

export class SiteExtensionMinimal extends record({
  siteID: or(''),
}) {}

/** Facts about the company at a site. */
export class SiteExtension extends extend(SiteExtensionMinimal, {
  organizationID: or(''),
  parentCompany: or(''),
  umlID: or(''),
  yearEstablished: or(''),
  capacity: or(''),
  status: or('active'),
  createdAt: dateOrNow,
  updatedAt: dateOrNow,
}) {}

/**
 * Its default times are `Date` objects, not ISO texts as in `Site`. `now` makes a new `Date` for
 * each field, so changing one of them leaves the other alone.
 */
export class SiteGroup extends record({
  organizationID: or(''),
  name: or(''),
  description: or(''),
  sites: or<string[]>([]),
  status: or('active'),
  updatedAt: or(now),
  updatedBy: or(''),
  createdAt: or(now),
  createdBy: or(''),
}) {}

export class SiteSupervisors extends record({
  siteID: or(''),
  siteName: or(''),
  supervisors: or([]),
}) {}

export class SiteSupervisorReplacement extends record({
  departmentID: or(''),
  previousSupervisor: or(''),
  replacementSupervisor: or(''),
  siteID: or(''),
}) {}

export const SiteQRType = {
  contactTracing: 'contactTracing',
} as const;
/**
 * Shares its name with the constant, so one import serves both as value and as type.
 */
export type SiteQRType = ValueOf<typeof SiteQRType>;

/**
 * The type admits '' next to the known kinds because that is the default when the source names
 * none.
 */
export class SiteQRCode extends record({
  type: or<SiteQRType | ''>(''),
  rawURL: or(''),
  pdfURL: or(''),
}) {}
