/**
 * Hands out three parts of expo-router, loaded from the files that define them, two under other
 * names than there, and a check that always says no.
 */
const { StackHeaderComponent } = require('expo-router/build/layouts/stack-utils/StackHeaderComponent');
const { UnhandledLinkingContext } = require('expo-router/build/react-navigation/native/UnhandledLinkingContext');
const CommonActions = require('expo-router/build/react-navigation/routers/CommonActions');

exports.CommonActions = CommonActions;
exports.StackHeader = StackHeaderComponent;
exports.UNSTABLE_UnhandledLinkingContext = UnhandledLinkingContext;

/** The app has none, so `convertTabPropsToOptions` is never called. */
exports.isNativeTabTrigger = () => false;
