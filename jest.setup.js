jest.mock('react-native-nitro-modules', () => ({ NitroModules: {} }));

// Loading the real one starts a timer that outlives the tests.
jest.mock('@/platform/reporting-client', () => ({
  reportingClient: { watchNativeCode: () => undefined, loaded: () => undefined, use: () => undefined },
}));

// The phones' push messages need native code.
jest.mock('@/platform/push-messages', () => jest.requireActual('@/platform/push-messages.web'));

// Otherwise each closing sheet, dialog or toast stays for a second.
jest.mock('@/ui/animations', () => {
  const { createAnimations } = require('@tamagui/animations-react-native');
  const { animations } = jest.requireActual('@/ui/animations');
  const names = Object.keys(animations.animations);
  return {
    animations: createAnimations(Object.fromEntries(names.map((name) => [name, { type: 'timing', duration: 0 }]))),
  };
});

// After its tests, Jest looks at each global that is listed. These would load their modules only for that.
for (const [name, property] of Object.entries(Object.getOwnPropertyDescriptors(globalThis))) {
  if (property.get && property.configurable)
    Object.defineProperty(globalThis, name, { ...property, enumerable: false });
}

// Phones have none, and newer Nodes warn when a library looks for it.
delete globalThis.localStorage;

// Without it, Node decides by its version whether an error that a component throws fails the test.
globalThis.reportError = (error) => {
  throw error;
};
