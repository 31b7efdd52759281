const { importSingly } = require('./scripts/single-imports');

module.exports = (api) => {
  const isWebBuild = api.caller((caller) => caller?.platform === 'web') && process.env.NODE_ENV === 'production';
  api.cache.using(() => process.env.NODE_ENV);
  return {
    presets: ['babel-preset-expo'],
    plugins: [
      // Jest can't load modules on demand by itself.
      process.env.NODE_ENV === 'test' && '@babel/plugin-transform-dynamic-import',
      isWebBuild && importSingly,
    ].filter(Boolean),
  };
};
