/**
 * Parts of the messages of failures that belong to the business: rules that hold, a session that ends, no network.
 * Errors with one of them aren't reported.
 */
export const filteredErrors = {
  ERROR_LOCATION_UNAVAILABLE: 'Current location is unavailable. Make sure that location services are enabled',
  ERROR_LOCATION_DEVICE_SETTINGS: 'Location request failed due to unsatisfied device settings',
  ERROR_CHECKOUT_BEFORE_TIME: 'Checkout time before check-in time',
  ERROR_CHECKOUT_AFTER_SCHEDULED_TIME: 'Checkout time after scheduled time',
  ERROR_EARLY_CHECKIN: 'early for check-in the schedule',
  ERROR_LATE_CHECKIN: 'late for check-in the schedule',
  ERROR_SESSION_EXPIRED: 'Your session has expired. Please sign in again.',
  ERROR_FAILED_AUTH: 'Failed to authenticate',
  ERROR_CHECKIN_OUTSIDE_RADIUS: 'User Outside the Check-in Radius',
  ERROR_SCHEDULE_IS_NOT_DEFINED: 'Schedule is not defined',
  ERROR_DRAFT_PASSED_CHECKOUT_TIME: 'Continue the draft is not allowed as it already passed check-out time',
  ERROR_SCHEDULE_NOT_SELECTED_OR_EXIST: 'Schedule is not selected or does not exist',
  ERROR_AUTO_DATE_TIME: 'Unable to start report, Please enable auto date-time and auto time zone',
  ERROR_USER_NOT_FOUND: 'The user with the requested email or username was not found.',
  ERROR_USER_NOT_DELETED_FIREBASE: 'auth/user-not-found',
  ERROR_QUESTIONNAIRE_VALIDATION: 'Questionnaire validation failed',
  ERROR_FUTURE_DATE_CHECKIN: "Can't check in to the future date schedule",
  ERROR_CHECKIN_NOT_ALLOWED: 'Check-in is not allowed',
  ERROR_LATE_CHECKOUT: 'late for schedule check-out time',
  ERROR_INVALID_SCHEDULE_DATE: 'Invalid schedule date',
  ERROR_SITE_NOT_FOUND_OR_DISABLED: 'Site Not Found or Disabled',
  ERROR_REPORT_SUBMITTED: 'reportsubmitted',
  ERROR_NETWORK_CONNECTION: 'Network error: Please check your internet connection',
  ERROR_REQUEST_TIMEOUT: 'Request timed out: Please try again',
  ERROR_CONNECTION_FAILED: 'Unable to connect to server',
  ERROR_REQUEST_CANCELLED: 'Request was cancelled',
  ERROR_NETWORK_FAILED: 'Network connection failed',
} as const;

/**
 * Put in small letters once, when the module loads, to match the lowered message below. A new
 * entry in the table takes part by itself, but it must be distinctive: an empty text would match
 * every message and stop all reports that have one.
 */
const parts = Object.values(filteredErrors).map((text) => text.toLowerCase());

/**
 * `filterEvent` asks this before an error is sent; true means that the error leaves a trail entry
 * and goes no further. An empty message gives false, because none of the parts is empty.
 */
export function isBusinessError(message: string): boolean {
  const text = message.toLowerCase();
  // A part may stand anywhere in the message, since callers put words around it: "Token renewal
  // failed: Your session has expired. Please sign in again." matches by its end. "USER OUTSIDE THE
  // CHECK-IN RADIUS: 20 m" matches by its beginning once it is lowered.
  return parts.some((part) => text.includes(part));
}
