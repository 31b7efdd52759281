import { type PushMessage } from '@/platform/push-messages';

type Handler = (message: PushMessage) => Promise<void>;

/** Who handles which push message while no screen is in front. */
export class NotificationBackgroundHandler {
  private readonly handlers = new Map<string, Map<string, Handler>>();
  private readonly defaultHandlers = new Map<string, Handler>();

  /** Without a key, for all messages of the type that have no handler of their own. Replaces an earlier one. */
  registerHandler({ type, key, handler }: { type: string; key?: string; handler: Handler }): void {
    if (key === undefined) {
      this.defaultHandlers.set(type, handler);
    } else {
      this.handlers.set(type, new Map(this.handlers.get(type)).set(key, handler));
    }
  }

  async handleBackgroundNotification(message: PushMessage): Promise<void> {
    const { type = '', key = '' } = message.data ?? {};
    const handler = this.handlers.get(type)?.get(key) ?? this.defaultHandlers.get(type);
    if (handler) {
      await handler(message);
    } else {
      console.warn(`No handler registered for type: ${type} and key: ${key}`);
    }
  }
}

export const notificationBackgroundHandler = new NotificationBackgroundHandler();
