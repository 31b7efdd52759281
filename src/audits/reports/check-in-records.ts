import { type Coordinates } from '@/domain/coordinates';
import { type Report } from '@/domain/report';

import { type CachedReport } from './cached-report';

/** What a check-in sends, with or without a network. */
export interface StartCheckInReportParams {
  coordinates: Coordinates;
  /** "YYYY-MM-DD" */
  date: string;
  /** The phone's local time with its offset. */
  deviceTimeIn: string;
  scheduleID: string;
  type: string;
  metadata: {
    deviceSettings: { automaticDateTimeSetting: string; isDeviceTimeChanged: boolean };
    offline: {
      isCheckInOffline: boolean;
      isDownloadedScheduleExpired: boolean;
      scheduleDownloadTime: string;
      scheduleExpiryTime: string;
    };
  };
  onlyCreateReport?: boolean;
  /** A report that was begun without a network. */
  offlineReport?: CachedReport;
}

/** A questionnaire is opened with the `firebaseReportID`, or with the `reportID` while the server has no report. */
export interface CheckInReportResult {
  firebaseReportID?: string;
  reportID?: string;
  scheduleID?: string;
  siteID?: string;
  report?: Report;
}
