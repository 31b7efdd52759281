import { pushMessages } from '@/platform/push-messages';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

export function reportTokenFailure(error: unknown, details: { context: string; user_id?: string }) {
  const { message = String(error), code } = (error ?? {}) as { message?: string; code?: string };
  observabilitySentry.logEvent(
    'fcm_token_registration_failed',
    { error_message: message, error_code: code, ...details },
    'warning',
  );
}

/** The way to Firebase Cloud Messaging, and in a browser to the connection that stands in for it. */
export class FirebaseMessaging {
  readonly messaging = pushMessages;
  readonly onMessage = this.messaging.onMessage;
  readonly onTokenRefresh = this.messaging.onTokenRefresh;
  readonly setBackgroundMessageHandler = this.messaging.setBackgroundMessageHandler;

  /** A browser has no token. */
  async getToken(): Promise<string | undefined> {
    try {
      return await this.messaging.getToken();
    } catch (error) {
      reportTokenFailure(error, { context: 'firebase_messaging_service' });
      throw error;
    }
  }
}

export const firebaseMessaging = new FirebaseMessaging();
