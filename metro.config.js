const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// A build holds the values of the public settings, and Metro's cache doesn't notice by itself when they change.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify(settings.sort());

// In the browser only the gesture library asks for it, does without it as well, and it would be a fifth of the first page.
const leftOutInBrowsers = ['react-native-reanimated', 'react-native-worklets'];
config.resolver.resolveRequest = (context, name, platform) =>
  platform === 'web' && leftOutInBrowsers.includes(name)
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
