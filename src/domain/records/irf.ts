import { or } from './fill-rules';
import { extend, record } from './record';
import { dateOrNow } from './times';

export class IrfProfileGroupMinimal extends record({
  profileID: or(''),
}) {}

export class IrfProfileGroup extends extend(IrfProfileGroupMinimal, {
  npdeIrfVersion: or(0),
  profileName: or(''),
  updatedAt: dateOrNow,
  status: or('active'),
  createdAt: dateOrNow,
}) {}

export class IrfProQuestionMappingMinimal extends record({
  profileID: or(''),
}) {}

/** The questions of one profile. */
export class IrfProQuestionMapping extends extend(IrfProQuestionMappingMinimal, {
  npdeIrfVersion: or(0),
  profileName: or(''),
  mappings: or([]),
  status: or('active'),
  createdAt: dateOrNow,
  updatedAt: dateOrNow,
}) {}

export class IrfSatQuestionMappingMinimal extends record({
  organizationID: or(''),
  profileID: or(''),
}) {}

/** The questions of one profile in one questionnaire of a site. */
export class IrfSatQuestionMapping extends extend(IrfSatQuestionMappingMinimal, {
  siteID: or(''),
  questionnaireID: or(''),
  profileName: or(''),
  status: or('active'),
  mappings: or([]),
  createdBy: or(''),
  createdAt: dateOrNow,
  updatedBy: or(''),
  updatedAt: dateOrNow,
}) {}

/** Where the value of one question comes from: its answer, or a formula. */
export class IrfQuestionMapping extends record({
  irfQuestionID: or(''),
  irfQuestionText: or(''),
  irfQuestionType: or('question'),
  valueComputedFrom: or('standard'),
  computationFormula: or(''),
}) {}

export class SatQuestionMapping extends record({
  irfQuestionID: or(''),
  computationFormula: or(''),
}) {}

/** The answers that belong to one audit report. */
export class IrfReport extends record({
  irfReportID: or(''),
  reportID: or(''),
  organizationID: or(''),
  siteID: or(''),
  answers: or({}),
  createdBy: or(''),
  createdAt: or(0),
  updatedBy: or(''),
  updatedAt: or(0),
}) {}
