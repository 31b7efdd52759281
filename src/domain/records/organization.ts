/*
 * Describes an organisation with its schedule, status, setup progress and logos as tables of
 * fields with fill rules. `Organization` is filled from its source, builds a default
 * `OrganizationSchedule` if needed, and then takes its id from a separate argument.
 * `OrganizationMgo` adds two dates on top and hands its own `now` up, so the whole record is built
 * for one moment.
 */
import {
  type Organization as OrganizationData,
  type OrganizationSchedule as OrganizationScheduleData,
} from '@/domain/organization';
import { type OrganizationOnboardingProgress } from '@/domain/records/enums/organization-onboarding';
import { type ValueOf } from '@/domain/value-of';

import { asBoolean, ifAbsent, ifLeftOut, or, unchanged, whenPresent } from './fill-rules';
import { type FieldsOf, positional, record } from './record';
import { now } from './times';

/**
 * Arguments go by place, `type` first and `periodStart` sixth, so a new field belongs at the end.
 * Called with none, it is a manual schedule with a period of one week.
 */
export class OrganizationSchedule
  extends positional({
    type: ifLeftOut('manual'),
    timezone: ifLeftOut(''),
    periodUnit: ifLeftOut<'week' | 'month' | 'quarter' | 'year'>('week'),
    periodLength: ifLeftOut(1),
    startDate: ifLeftOut(''),
    periodStart: ifLeftOut(1),
  })
  implements FieldsOf<OrganizationScheduleData> {}

/**
 * Both `clientStatus` and `OrganizationStatusHistory` hold these texts, so changing one leaves
 * earlier records with a value outside the type.
 */
export const OrganizationStatus = {
  CONTRACT_REVIEW: 'contractReview',
  CONTRACT_SIGNED: 'contractSigned',
  PENDING: 'pending',
  BRAINSTORMING: 'brainstorming',
  TRAINED: 'trained',
  LIVE: 'live',
  CHURNED: 'churned',
  FROZEN: 'frozen',
  CANCELLED: 'cancelled',
} as const;
export type OrganizationStatus = ValueOf<typeof OrganizationStatus>;

/**
 * Fields under `whenPresent` name no default, so readers must reckon with their absence, while
 * `coolingPeriod` falls back on 10 and `downloadedReportAge` on 30. Take care with flags that
 * default to true, such as `showRangeFlagIndicator`: a rule that replaced every falsy value would
 * turn a stored false into true.
 */
export class Organization
  extends record({
    name: or(''),
    organizationID: or(''),
    emailDomain: or(''),
    disabled: or(false),
    schedule: or(() => new OrganizationSchedule()),
    geoPrecision: or('high'),
    radiusCustom: ifAbsent(0),
    reportFormat: or('pdf'),
    clientStatus: whenPresent<OrganizationStatus>(),
    clientSectorType: whenPresent<string>(),
    clientPicName: whenPresent<string>(),
    clientPicContact: whenPresent<string>(),
    clientPicPosition: whenPresent<string>(),
    goLiveDate: whenPresent(),
    endLiveDate: whenPresent(),
    contractStartDate: whenPresent(),
    contractEndDate: whenPresent(),
    displayBlockedTab: or(false),
    passwordConfiguration: or(''),
    reportSortByFlag: asBoolean,
    allowAdhocReport: or({}),
    allowAuditorStockIn: or(false),
    allowBlockedTab: or(false),
    allowCalibration: or(false),
    allowGallery: or(false),
    allowRecommendations: or(false),
    allowRecapReport: or(false),
    allowSupervisorEditQuestionnaire: or(false),
    allowTeamAudit: or(false),
    highResPhoto: or(false),
    isDefaultCameraResolution: or(false),
    cameraResolutionSize: or('small'),
    isoCurrency: or('IDR'),
    lmsType: whenPresent<string>(),
    addAnswerColReport: unchanged(),
    isInternal: asBoolean,
    reportTime: or('server'),
    showRangeFlagIndicator: ifAbsent(true),
    coolingPeriod: or(10),
    isAutoCoolingPeriod: ifAbsent(true),
    useDefaultAssignedDepartmentsSortOrder: whenPresent<boolean>(),
    downloadedReportAge: or(30),
    useScheduleActivePeriod: or(false),
    scheduleActivePeriodUnit: unchanged<string>(),
    scheduleActivePeriodLength: unchanged<number>(),
    classification: whenPresent(),
    fileLimitOption: whenPresent(),
    appVersion: or(['1.0', '2.0']),
    useImageDetection: or(false),
    useIssueApproval: or(false),
    scheduleAutoMapping: or({ singleUserToDept: true, multipleUserToDept: true }),
  })
  implements FieldsOf<OrganizationData>
{
  /** The source's own id isn't read. */
  constructor(source: object, organizationID?: string, now?: Date) {
    super(source, now);
    // Has to follow `super`, which fills this field too. For a source with the id `o1` and no
    // argument the result is ''.
    this.organizationID = organizationID || '';
  }
}

export class OrganizationMgo extends Organization {
  createdAt: Date;
  updatedAt: Date;

  constructor(source: { createdAt?: Date; updatedAt?: Date }, organizationID?: string, now = new Date()) {
    super(source, organizationID, now);
    // If both dates are missing, the two fields hold the same Date object, and changing one in
    // place changes the other.
    this.createdAt = source.createdAt || now;
    this.updatedAt = source.updatedAt || now;
  }
}

export class OrganizationFrozenTime extends record({
  organizationID: unchanged<string>(),
  frozenTimes: or([]),
}) {}

/**
 * The fallback is `live`, so an entry for another status must say so.
 */
export class OrganizationStatusHistory extends record({
  organizationID: or(''),
  status: or<OrganizationStatus>('live'),
  createdAt: or(now),
  createdBy: or(''),
}) {}

/** How far one user has got with setting up the organisation. */
export class OrganizationOnboarding extends record({
  cumulativeProgress: or({}),
  progress: or({}),
  currentProgress: or<OrganizationOnboardingProgress>('DASHBOARD_START'),
  isFinished: asBoolean,
  organizationID: or(''),
  userID: or(''),
}) {}

/**
 * `image/jpg` isn't a registered type, but some senders use it for JPEG files, so both spellings
 * are listed.
 */
export const ValidImageTypes = ['image/png', 'image/jpeg', 'image/jpg'];

/**
 * The flag defaults to true, so its rule has to let an explicit false through; otherwise a custom
 * logo could never be chosen.
 */
export class CustomLogo extends record({
  useTaveloLogo: ifLeftOut(true),
  fileID: or(''),
}) {}

/**
 * Each logo has its own function, so editing the one for reports leaves the web one as it was.
 */
export class Branding extends record({
  brandingID: or(''),
  organizationID: or(''),
  webAuditLogo: or(() => new CustomLogo({})),
  reportLogo: or(() => new CustomLogo({})),
  createdAt: or(now),
  createdBy: or(''),
  updatedAt: unchanged<Date>(),
  updatedBy: or(''),
}) {}
