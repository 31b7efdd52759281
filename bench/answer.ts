/*
 * Plays a person working through a run of questions on a page and clocks the reactions. For each
 * question from `from` up to but not including `to` it presses options or types text, then goes on
 * to the next one, adding the times to the lists that the caller passed in. The page has to show
 * question `from` already, because nothing here moves to it.
 */
import { setTimeout as wait } from 'node:timers/promises';

import { type Page } from '@playwright/test';

import { type Question } from '../src/domain/question';
import { button } from './audit-pages';
import { click, timed } from './stopwatch';

const keys = 'Seen at the door';
/** What a quick person takes from one key or press to the next, in milliseconds. */
const pause = 100;
/** How often each option is pressed. */
const rounds = 3;

export const actions = [
  { action: 'press', name: 'a press to the marked option' },
  { action: 'next', name: 'the next question' },
  { action: 'key', name: 'a typed key' },
] as const;

type Times = Record<(typeof actions)[number]['action'], number[]>;
export const noTimes = (): Times => ({ press: [], next: [], key: [] });

/** Answers as a person does, from the question that is shown. */
export async function answer(page: Page, questions: Question[], from: number, to: number, times: Times): Promise<void> {
  for (let index = from; index < to; index++) {
    const question = questions[index]!;
    if (question.type === 'multiple-choice') {
      const options = question.multipleChoices ?? [];
      // Goes through the whole list three times instead of pressing one option thrice: four
      // options give twelve presses, and each press changes the choice.
      for (const text of Array.from({ length: rounds }, () => options).flat()) {
        const option = page.getByText(text, { exact: true });
        times.press.push(await timed(page, { is: 'chosen', text }, () => click(page, option)));
        await wait(pause);
      }
    }
    if (question.type === 'open') {
      await page.locator('textarea').first().focus();
      await wait(pause);
      for (const key of keys) {
        times.key.push(await timed(page, { is: 'typed' }, () => page.keyboard.press(key)));
        await wait(pause);
      }
    }
    // The last question has no successor, so `text` is undefined and Next is neither pressed nor
    // timed.
    const text = questions[index + 1]?.content;
    if (text) times.next.push(await timed(page, { is: 'shown', text }, () => click(page, button(page, 'Next'))));
    await wait(pause);
  }
}
