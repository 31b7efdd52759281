import { onlineManager } from '@tanstack/react-query';

import { isAppActive, onAppActiveChange } from '@/platform/life-cycle';

import { NoAnswerError } from './no-answer-error';
import { ServerError } from './server-error';

/** A refusal is another error: the same request would only meet it again. */
const mayPass = (error: unknown) => error instanceof NoAnswerError || error instanceof ServerError;

/** In milliseconds: half a minute in all. */
const pauses = [1_000, 2_000, 4_000, 8_000, 15_000];

/** Ends early when the work is cancelled. */
function until(isSo: () => boolean, subscribe: (notify: () => void) => () => void, cancelled: AbortSignal) {
  return new Promise<void>((resolve) => {
    const look = () => {
      if (!isSo() && !cancelled.aborted) return;
      stop();
      cancelled.removeEventListener('abort', look);
      resolve();
    };
    let stop = () => {};
    stop = subscribe(look);
    cancelled.addEventListener('abort', look);
    look();
  });
}

function pause(milliseconds: number, cancelled: AbortSignal) {
  let isOver = false;
  const subscribe = (notify: () => void) => {
    const timer = setTimeout(() => {
      isOver = true;
      notify();
    }, milliseconds);
    return () => clearTimeout(timer);
  };
  return until(() => isOver, subscribe, cancelled);
}

/**
 * Does the work again while it fails for reasons that may pass, after growing pauses. Time without a network, or while the phone
 * sleeps, doesn't count. The work must do no harm when it is done twice.
 */
export async function persevere<Result>(work: () => Promise<Result>, cancelled: AbortSignal): Promise<Result> {
  const left = [...pauses];
  for (;;) {
    await until(
      () => onlineManager.isOnline(),
      (notify) => onlineManager.subscribe(notify),
      cancelled,
    );
    if (cancelled.aborted) throw new NoAnswerError('CANCEL_ERROR');
    let wasAway = false;
    const stopWatching = onAppActiveChange(() => (wasAway = true));
    try {
      return await work();
    } catch (error) {
      if (cancelled.aborted || !mayPass(error)) throw error;
      const isExcused = wasAway || !onlineManager.isOnline();
      const next = isExcused ? pauses[0] : left.shift();
      if (next === undefined) throw error;
      await pause(next, cancelled);
      if (wasAway) await until(isAppActive, onAppActiveChange, cancelled);
    } finally {
      stopWatching();
    }
  }
}
