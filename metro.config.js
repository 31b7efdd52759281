const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// A build holds the values of the public settings, and Metro's cache doesn't notice by itself when they change.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify(settings.sort());

module.exports = config;
