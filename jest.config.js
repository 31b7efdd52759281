/** Packages that ship code which Jest has to transform. */
const transformed = [
  '(jest-)?react-native',
  '@react-native(-community)?',
  'expo(nent)?',
  '@expo(nent)?/.*',
  '@expo-google-fonts/.*',
  'react-navigation',
  'tamagui',
  '@tamagui/.*',
  '@shopify/flash-list',
  '@sentry/react-native',
  'native-base',
  'react-native-svg',
  'firebase',
  '@firebase/.*',
  'nitro-core',
  'standard-navigation',
  'jotai-tanstack-query',
].join('|');

const moduleNameMapper = {
  '^@/(.*)$': '<rootDir>/src/$1',
  '^lucide-react-native/icons/(.*)$': '<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js',
};

module.exports = {
  // A first run transforms thousands of files while tests wait for them.
  testTimeout: 30_000,
  // Above a gigabyte a worker takes so long to give back its memory that Jest ends it, and warns of leaks.
  workerIdleMemoryLimit: '600MB',
  projects: [
    {
      displayName: 'app',
      preset: 'jest-expo',
      testMatch: ['<rootDir>/src/**/*.test.{ts,tsx}'],
      setupFiles: ['<rootDir>/jest.setup.js'],
      setupFilesAfterEnv: ['<rootDir>/jest.waits.js'],
      transformIgnorePatterns: [`node_modules/(?!(${transformed}))`],
      moduleNameMapper,
    },
    {
      displayName: 'backend',
      testEnvironment: 'node',
      testMatch: ['<rootDir>/{backend,scripts}/**/*.test.ts'],
      transform: { '\\.m?[jt]sx?$': ['babel-jest', { presets: ['babel-preset-expo'] }] },
      moduleNameMapper,
    },
  ],
};
