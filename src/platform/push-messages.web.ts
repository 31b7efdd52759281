import { type NotificationData, type PushMessage, type PushMessages } from './contracts';
import { isAppActive } from './life-cycle';

export { type NotificationData, type PushMessage };

const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 60_000;

const listeners = new Set<(message: PushMessage) => void>();
let handleInBackground: ((message: PushMessage) => Promise<void>) | undefined;

function deliver(message: PushMessage) {
  if (isAppActive()) {
    listeners.forEach((listener) => listener(message));
  } else {
    void handleInBackground?.(message);
  }
}

/** Nobody is asked for a permission here: the browser itself shows no messages, the open page receives them. */
export const pushMessages: PushMessages = {
  registerForPushNotificationsAsync: async () => undefined,
  getToken: async () => undefined,
  onTokenRefresh: () => () => undefined,
  onMessage(listener) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
  setBackgroundMessageHandler(handler) {
    handleInBackground = handler;
  },
  onNotificationOpenedApp: () => () => undefined,
  getInitialNotification: async () => null,

  connect(address, getAccessToken) {
    let socket: WebSocket | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let pause = FIRST_PAUSE_MS;
    let isOver = false;

    const open = () => {
      // An attempt without a network fails with an error on the console.
      if (!navigator.onLine) {
        window.addEventListener('online', open, { once: true });
        return;
      }
      socket = new WebSocket(address);
      socket.onopen = () => (isOver ? socket?.close() : socket?.send(getAccessToken() ?? ''));
      socket.onmessage = ({ data }) => {
        const message = JSON.parse(data);
        if (message.ready) {
          pause = FIRST_PAUSE_MS;
        } else if (!isOver) {
          deliver(message);
        }
      };
      // A refused token is no reason to stop: the session renews it meanwhile.
      socket.onclose = () => {
        if (isOver) return;
        timer = setTimeout(open, pause);
        pause = Math.min(pause * 2, LONGEST_PAUSE_MS);
      };
    };
    open();

    return () => {
      isOver = true;
      clearTimeout(timer);
      window.removeEventListener('online', open);
      // Closing one that isn't open yet counts as a failure: `onopen` does it then.
      if (socket?.readyState === WebSocket.OPEN) socket.close();
    };
  },
};
