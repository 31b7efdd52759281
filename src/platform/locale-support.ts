import { completeIntl } from './complete-intl';

const added = ['getCanonicalLocales', 'Locale', 'PluralRules'] as const;
const missing = added.filter((name) => !(name in Intl));

// They are large, and few phones ever need them: so the first use of one brings them all.
for (const name of missing) {
  Object.defineProperty(Intl, name, {
    configurable: true,
    get() {
      for (const placeholder of missing) Reflect.deleteProperty(Intl, placeholder);
      return completeIntl[name];
    },
  });
}
