const { existsSync } = require('node:fs');
const path = require('node:path');

/**
 * What no page of the app draws or runs, although something that it needs names it. While the app is being developed it
 * is there: the router shows its own mistakes with it.
 */
const neverDrawn = {
  // All screens have headers of the app's own, every address leads to one of its pages, and its links show no preview.
  'expo-router/build': [
    'views/Sitemap',
    'views/Toast',
    'views/Unmatched',
    'layouts/stack-utils/toolbar/index',
    'layouts/stack-utils/toolbar/StackToolbar',
    'layouts/stack-utils/toolbar/StackToolbarClient',
    'react-navigation/elements/Header/Header',
    'react-navigation/elements/Header/HeaderBackButton',
  ],
  // Long lists are drawn by another package.
  'react-native-web/dist/vendor/react-native/Animated/components': ['AnimatedFlatList', 'AnimatedSectionList'],
};

/** By the only file that names it in vain. */
const neverDrawnBy = { 'expo-router/build/getRoutesRedirects': 'expo-router/build/link/Link' };

function pathOf(name) {
  const file = path.join(__dirname, '../node_modules', `${name}.js`);
  if (!existsSync(file)) throw new Error(`${name}.js is gone or has moved: scripts/never-drawn.js must follow`);
  return file;
}
const files = new Set(
  Object.entries(neverDrawn).flatMap(([folder, names]) => names.map((name) => pathOf(`${folder}/${name}`))),
);
const filesBy = new Map(Object.entries(neverDrawnBy).map((names) => names.map(pathOf)));

/** `from` is the file that names the other one. */
exports.isNeverDrawn = (file, from) =>
  process.env.NODE_ENV === 'production' && (files.has(file) || (file !== undefined && filesBy.get(from) === file));
