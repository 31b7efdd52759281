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
    'sign-in': { modules: 1032, characters: 3_983_000 },
    schedules: { modules: 1497, characters: 6_564_000 },
    'first question': { modules: 1613, characters: 6_899_000 },
  },
  ios: {
    'sign-in': { modules: 1045, characters: 4_012_000 },
    schedules: { modules: 1504, characters: 6_578_000 },
    'first question': { modules: 1620, characters: 6_912_000 },
  },
};

/** The measures of a phone on which nobody has signed in yet. */
export async function measureMoments(phone: Phone): Promise<Sizes> {
  await phone.see('Login');
  const atSignIn = phone.countModules();
  // What waits for the end of the start, as the reporting of errors, counts from here on, however fast this machine is.
  phone.freeze();
  phone.returnAfter(60_000);
  await signIn(phone);
  await openSchedules(phone);
  const atSchedules = phone.countModules();
  await openAudit(phone);
  await phone.see(/double espresso/);
  await phone.settle();
  return { 'sign-in': atSignIn, schedules: atSchedules, 'first question': phone.countModules() };
}
