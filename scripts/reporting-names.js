const { _enhanceErrorWithSentryInfo } = require('../node_modules/@sentry/core/build/esm/utils/eventbuilder');

/** Only the package's entry knows it by this name, and would bring all the rest. */
exports._INTERNAL_enhanceErrorWithSentryInfo = _enhanceErrorWithSentryInfo;
