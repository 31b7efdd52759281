import { createContext, type PropsWithChildren, useContext, useMemo, useState } from 'react';

interface ToastOptions {
  message?: string;
  /** The card's look. */
  preset?: 'success' | 'error' | 'warning' | 'info';
  /** For callers that say it as phones do for toasts of their own: its preset counts. */
  nativeToastOptions?: { preset?: 'done' | 'error' | 'none'; haptic?: 'success' | 'error' | 'none' };
  type?: 'success' | 'error';
}

export interface ToastData extends ToastOptions {
  /** Grows with every request. */
  id: number;
  title: string;
}

interface ToastController {
  /** Replaces the toast that is on the screen. */
  show: (title: string, options?: ToastOptions) => void;
  hide: () => void;
}

interface ToastSettings {
  /** Milliseconds until a toast closes by itself. */
  duration: number;
  swipeDirection: 'horizontal';
}

const StateContext = createContext<ToastData | null>(null);
const ControllerContext = createContext<ToastController | null>(null);
export const ToastSettingsContext = createContext<ToastSettings>({ duration: 6000, swipeDirection: 'horizontal' });

let lastId = 0;

/** Keeps the current toast. `CustomToast` draws it, where `ToastViewport` stands. */
export function ToastProvider({
  children,
  duration = 6000,
  swipeDirection = 'horizontal',
}: PropsWithChildren<Partial<ToastSettings>>) {
  const [toast, setToast] = useState<ToastData | null>(null);

  const controller = useMemo<ToastController>(
    () => ({
      show: (title, options) => setToast({ ...options, title, id: ++lastId }),
      hide: () => setToast(null),
    }),
    [],
  );
  const settings = useMemo(() => ({ duration, swipeDirection }), [duration, swipeDirection]);

  return (
    <ToastSettingsContext.Provider value={settings}>
      <ControllerContext.Provider value={controller}>
        <StateContext.Provider value={toast}>{children}</StateContext.Provider>
      </ControllerContext.Provider>
    </ToastSettingsContext.Provider>
  );
}

/** Stays the same for the life of the app. */
export function useToastController(): ToastController {
  const controller = useContext(ControllerContext);
  if (!controller) {
    throw new Error('useToastController needs a ToastProvider above it');
  }
  return controller;
}

/** The last request, also after its time has run out; null once it was hidden. */
export function useToastState() {
  return useContext(StateContext);
}
