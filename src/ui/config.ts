import { type shorthands as Shorthands } from '@tamagui/config/v3';
import { createTamagui } from 'tamagui';

import { animations } from './animations';
import { fonts } from './fonts';
import kitDefaults from './kit-defaults.json';
import { themes } from './themes';
import { tokens } from './tokens';

export const media = {
  xxl: { maxWidth: 1600 },
  xl: { maxWidth: 1420 },
  lg: { maxWidth: 1280 },
  md: { maxWidth: 1020 },
  sm: { maxWidth: 800 },
  xs: { maxWidth: 660 },
  gtXs: { minWidth: 661 },
  gtSm: { minWidth: 801 },
  gtMd: { minWidth: 1021 },
  gtLg: { minWidth: 1281 },
  short: { maxHeight: 820 },
  tall: { minHeight: 820 },
  hoverNone: { hover: 'none' },
  pointerCoarse: { pointer: 'coarse' },
} as const;

const look = {
  animations,
  fonts,
  media,
  themes,
  tokens,
  shorthands: { ...(kitDefaults.shorthands as typeof Shorthands), bc: 'backgroundColor', boc: 'borderColor' } as const,
  settings: {
    defaultFont: 'body',
    shouldAddPrefersColorThemes: true,
    addThemeClassName: 'html',
    disableSSR: true,
    // A name that isn't in the configuration is a type error.
    allowedStyleValues: 'somewhat-strict',
    // Absolute children stay inside their parent in the browser, as they do on phones.
    defaultPosition: 'relative',
    // Else every element with a `group`, such as the button, shrinks to no width in the browser.
    webContainerType: 'normal',
  },
} as const;

/**
 * The kit repeats every colour of the tokens in each of its forty themes, and a style finds it among the tokens as well.
 * So the themes are made without them. The last configuration that is made is the one that counts.
 */
const { themes: shortThemes, themeConfig } = createTamagui({ ...look, tokens: { ...tokens, color: {} } });

/** The app's whole look. Every `$name` in a style is looked up here. */
export const config = createTamagui({ ...look, themes: { light: {} } as unknown as typeof themes });
Object.assign(config, { themes: shortThemes });
config.themeConfig.getThemeRulesSets = themeConfig.getThemeRulesSets;

type Conf = typeof config;

declare module 'tamagui' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface TamaguiCustomConfig extends Conf {}
  interface TypeOverride {
    groupNames(): 'button';
  }
}
