/*
 * Builds the table of themes: the kit's defaults, then the component themes by name, then the two
 * themes written out here. Where names meet, the later entry wins, so the order of the spreads
 * matters. A default listed under two names becomes two entries that share one object, so changing
 * it in place would change both.
 */
import kitDefaults from './kit-defaults.json';
import { color, neutralGray, primaryColors } from './tokens';

/** The kit finds a component's theme by its name: "light_Button" for a button in the light theme. */
const componentThemes = Object.fromEntries(
  kitDefaults.componentThemes.flatMap(({ names, theme }) => names.map((name) => [name, theme])),
);

/**
 * The greys replace defaults of the same name, and the keys written out after them replace both.
 */
const light = {
  ...kitDefaults.themes.light,
  // The colour of a field's placeholder is looked up in the theme alone.
  ...neutralGray,
  backgroundStrong: color.shade0,
  backgroundTransparent: 'rgba(255,255,255,0)',
  colorMuted: color.neutralGray600,
};

/**
 * The underscore makes this the `primary` theme within `light`. `color1` to `color10` follow the
 * palette from 50 to 900, and the last two are shades.
 */
const light_primary = {
  color1: primaryColors.primary50,
  color2: primaryColors.primary100,
  color3: primaryColors.primary200,
  color4: primaryColors.primary300,
  color5: primaryColors.primary400,
  color6: primaryColors.primary500,
  color7: primaryColors.primary600,
  color8: primaryColors.primary700,
  color9: primaryColors.primary800,
  color10: primaryColors.primary900,
  color11: color.shade100,
  color12: color.shade0,
  background: primaryColors.primary100,
  backgroundHover: primaryColors.primary200,
  backgroundPress: primaryColors.primary300,
  backgroundFocus: primaryColors.primary400,
  backgroundStrong: primaryColors.primary50,
  backgroundTransparent: 'hsla(176, 56%, 34%, 0)',
  color: color.shade0,
  colorHover: color.shade100,
  colorPress: color.shade0,
  colorFocus: color.shade100,
  colorTransparent: 'hsla(0, 0%, 0%, 0)',
  borderColor: primaryColors.primary300,
  borderColorHover: primaryColors.primary400,
  borderColorFocus: primaryColors.primary300,
  borderColorPress: color.shade0,
  placeholderColor: primaryColors.primary800,
};

export const themes = { ...kitDefaults.themes, ...componentThemes, light, light_primary };
