import { type Platform } from '../scripts/phone-build';
import { type Phone } from './device/phone';
import { openAudit, openSchedules, signIn } from './steps';

/** Modules of the bundle that have run, and the characters of their source. */
export type Size = ReturnType<Phone['countModules']>;
export const moments = ['sign-in', 'schedules', 'first question'] as const;
type Sizes = Record<(typeof moments)[number], Size>;

/**
 * What has run when these show. `how-much-runs.spec.ts` fails when it grows by more than 2 %, so that no feature makes
 * every start slower: import late what only its own screens need, and import nothing for its side effects. Write the new
 * figures here when they have become smaller, and when the screen itself needs more; the commit then says what for.
 * `npm run bench -- phone-start` puts them beside an app with one empty screen.
 */
export const noted: Record<Platform, Sizes> = {
  android: {
    'sign-in': { modules: 1202, characters: 4_822_000 },
    schedules: { modules: 1525, characters: 6_670_000 },
    'first question': { modules: 1645, characters: 7_025_000 },
  },
  ios: {
    'sign-in': { modules: 1214, characters: 4_843_000 },
    schedules: { modules: 1538, characters: 6_708_000 },
    'first question': { modules: 1651, characters: 7_037_000 },
  },
};

/** Of a phone on which nobody has signed in yet. */
export async function measureMoments(phone: Phone): Promise<Sizes> {
  await phone.see('Login');
  const atSignIn = phone.countModules();
  await signIn(phone);
  await openSchedules(phone);
  const atSchedules = phone.countModules();
  await openAudit(phone);
  await phone.see(/double espresso/);
  await phone.settle();
  return { 'sign-in': atSignIn, schedules: atSchedules, 'first question': phone.countModules() };
}
