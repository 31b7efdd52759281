const { readdirSync, readFileSync } = require('node:fs');
const path = require('node:path');

const { getDefaultConfig } = require('expo/metro-config');

const { isNeverDrawn } = require('./scripts/never-drawn');
const { splitByPage } = require('./scripts/page-scripts');
const { resolveSingly } = require('./scripts/single-imports');

const config = getDefaultConfig(__dirname);

// A build holds the values of the public settings, and Metro's cache doesn't notice by itself when they change, nor
// when a plugin of Babel does.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
const plugin = readFileSync(path.join(__dirname, 'scripts/single-imports.js'), 'utf8');
config.cacheVersion = JSON.stringify([settings.sort(), plugin]);

// The browsers' fonts.
config.resolver.assetExts.push('woff2');

// Nothing in the app uses it. The phones' store and the router's menus try it, and do without it as well; the store would
// run it at every start.
const leftOut = 'react-native-worklets';

// Packages for which the app has something better in browsers.
const replacements = {
  '@tamagui/use-element-layout': path.join(__dirname, 'src/ui/element-layout.web.ts'),
};

// The kit's own portals only: others say themselves where they want to be.
const kitPortal = path.join('@tamagui', 'portal');
const overlayPortal = path.join(__dirname, 'src/ui/overlay-portal.web.ts');
const replacementOf = (name, from) =>
  name === 'react-dom' && from.includes(kitPortal) ? overlayPortal : replacements[name];

config.resolver.resolveRequest = (context, name, platform) => {
  if (name === leftOut) return { type: 'empty' };
  const replacement = platform === 'web' && replacementOf(name, context.originModulePath);
  if (replacement && context.originModulePath !== replacement) return { type: 'sourceFile', filePath: replacement };
  const found = resolveSingly(context, name, platform) ?? context.resolveRequest(context, name, platform);
  return platform === 'web' && isNeverDrawn(found.filePath, context.originModulePath) ? { type: 'empty' } : found;
};

// In a built app a file runs when something of it is first used, not when it is imported: much of what the libraries'
// entries bring is never used. Metro inlines only the imports that Babel has translated, hence the first line.
// Each use costs a moment then, so it isn't done where everything on a page is drawn.
const drawing = ['@tamagui/web', 'react-native-web'].map((name) => path.join(__dirname, 'node_modules', name));
const filesIn = (folder) => readdirSync(folder, { recursive: true }).map((file) => path.join(folder, file));
const blockList = Object.fromEntries(drawing.flatMap(filesIn).map((file) => [file, true]));
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (entries, build, ...others) =>
  build.dev
    ? getTransformOptions(entries, build, ...others)
    : { transform: { experimentalImportSupport: false, inlineRequires: { blockList } } };

splitByPage(path.join(__dirname, 'src/app/_layout.tsx'));

module.exports = config;
