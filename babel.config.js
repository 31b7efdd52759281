const { importSingly } = require('./scripts/single-imports');

/**
 * In a phone's build a file runs when something of it is first used, not when it is imported: much of what the libraries'
 * entries bring is never used. These are needed by the first screen in any case, or must run by themselves.
 */
const runAtOnce = ['react', 'react/jsx-runtime', 'react-native', 'expo', 'expo-asset'];
const lazyImports = (name) => !runAtOnce.includes(name);

module.exports = (api) => {
  const isBuild = process.env.NODE_ENV === 'production';
  const isForPhones = api.caller((caller) => ['android', 'ios'].includes(caller?.platform));
  api.cache.using(() => process.env.NODE_ENV);
  return {
    presets: [['babel-preset-expo', isBuild && isForPhones ? { lazyImports } : {}]],
    plugins: [
      // Jest can't load modules on demand by itself.
      process.env.NODE_ENV === 'test' && '@babel/plugin-transform-dynamic-import',
      isBuild && importSingly,
    ].filter(Boolean),
  };
};
