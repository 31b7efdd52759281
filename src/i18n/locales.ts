import { type Accessor } from './accessor';
import type english from './en';

export const locales = ['en', 'es', 'id', 'km', 'ko', 'pt', 'th'] as const;
export type Locale = (typeof locales)[number];

/** Every start begins in this language, whatever the phone's own. */
export const baseLocale = 'en';

/** No screen reads these texts, nor what is below them. `LL` doesn't offer them, and only English has them. */
type Unread =
  | 'common.progress'
  | 'questionnaire.teamReport.redoConfirmation'
  | 'questionnaire.teamReport.attachmentUploadFailure'
  | 'questionnaire.teamReport.offlineReportSaved'
  | 'questionnaire.teamReport.questionnaireUpdated'
  | 'questionnaire.teamReport.questionnaireUpdateList';

type WithoutUnread<Node, Path extends string = ''> = Node extends string
  ? Node
  : {
      readonly [Key in keyof Node & string as `${Path}${Key}` extends Unread ? never : Key]: WithoutUnread<
        Node[Key],
        `${Path}${Key}.`
      >;
    };

type English = WithoutUnread<typeof english>;

/** `LL`, the texts as screens read them. A misspelt key or a missing argument is a type error. */
export type Translations = Accessor<English>;

/** What each language says: the keys of English, all of them, with texts of its own. */
export type Dictionary = Wording<English>;
type Wording<Node> = Node extends string ? string : { readonly [Key in keyof Node]: Wording<Node[Key]> };

/** A language is added as its folder and one line here. In the browser each is a chunk of its own. */
const dictionaries: { readonly [Code in Locale]?: () => Promise<{ default: Dictionary }> } = {
  en: () => import('./en'),
  es: () => import('./es'),
  id: () => import('./id'),
  km: () => import('./km'),
  ko: () => import('./ko'),
  pt: () => import('./pt'),
  th: () => import('./th'),
};

/** Kept until the app ends. */
export const loadedLocales: { [Code in Locale]?: Dictionary } = {};

export function isLocale(code: string): code is Locale {
  return (locales as readonly string[]).includes(code);
}

/** Fails, and changes nothing, for a code that is no locale, for a language without texts, and without a network. */
export async function loadLocaleAsync(code: string): Promise<void> {
  if (!isLocale(code) || !dictionaries[code]) {
    throw new Error(`There are no texts for the language "${code}"`);
  }
  loadedLocales[code] = (await dictionaries[code]()).default;
}

// Nothing is drawn before English is there: its chunk is fetched beside the fonts, not after them. `I18nProvider` asks
// for it again and tells the person when that fails.
loadLocaleAsync(baseLocale).catch(() => undefined);
