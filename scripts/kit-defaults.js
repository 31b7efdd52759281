// The part of the UI kit's default look that the app builds on, as plain values: `node scripts/kit-defaults.js`, after
// each update of the kit, writes it. To compute it the kit makes 900 themes, which every start of the app would wait for.

const { writeFileSync } = require('node:fs');
const path = require('node:path');

const { shorthands, themes, tokens } = require('@tamagui/config/v3');

/** The app draws with the light theme and its sub-themes "active" and "blue". */
const drawnWith = ['light', 'light_active', 'light_blue'];
/** Each has its themes for components, such as "light_Button". */
const forComponents = /^light(_active|_blue)?_[A-Z]\w*$/;

/** The kit wraps its tokens; only their plain values can be merged with others. */
const plain = (group) => Object.fromEntries(Object.entries(group).map(([name, { val }]) => [name, val]));

/** The light theme's scales, such as "red10". As tokens they are there once, and not in each theme below it. */
const isScale = (name) => `${name}Light` in tokens.color;
const entries = Object.entries(themes.light);
const scales = Object.fromEntries(entries.filter(([name]) => isScale(name)));
const light = Object.fromEntries(entries.filter(([name]) => !isScale(name)));

function kitDefaults() {
  const names = new Map();
  for (const [name, theme] of Object.entries(themes)) {
    const values = JSON.stringify(theme);
    if (forComponents.test(name)) names.set(values, [...(names.get(values) ?? []), name]);
  }
  const groups = Object.fromEntries(Object.entries(tokens).map(([name, group]) => [name, plain(group)]));
  return {
    shorthands,
    tokens: { ...groups, color: { ...groups.color, ...scales } },
    themes: { ...Object.fromEntries(drawnWith.map((name) => [name, themes[name]])), light },
    componentThemes: [...names].map(([values, sharing]) => ({ names: sharing, theme: JSON.parse(values) })),
  };
}

if (require.main === module) {
  writeFileSync(path.join(__dirname, '../src/ui/kit-defaults.json'), `${JSON.stringify(kitDefaults(), null, 2)}\n`);
}

module.exports = { kitDefaults };
