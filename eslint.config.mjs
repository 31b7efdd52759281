import { readdirSync } from 'node:fs';

import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import importX from 'eslint-plugin-import-x';
import reactHooks from 'eslint-plugin-react-hooks';
import tseslint from 'typescript-eslint';

/**
 * The map of the house: what each room may import, beside its own files.
 * Data flows down; `domain` knows nothing.
 */
const rooms = {
  app: ['features', 'audits', 'services', 'platform', 'ui', 'i18n', 'domain'],
  features: ['audits', 'services', 'platform', 'ui', 'i18n', 'domain'],
  audits: ['services', 'platform', 'i18n', 'domain'],
  services: ['platform', 'i18n', 'domain'],
  ui: ['platform', 'i18n', 'domain'],
  platform: [],
  i18n: ['platform', 'domain'],
  domain: [],
};

/** These are there for all features. Each of them may use those after it. */
const sharedFeatures = ['review', 'camera', 'attachments', 'filtering'];

/** Which feature may use another one, and then only what that one offers on purpose. */
const featurePairs = {
  auth: ['settings'],
  home: ['notification'],
  inventory: ['home'],
  settings: ['home'],
  shell: ['app-update', 'auth', 'connectivity', 'home', 'survey'],
  'team-report': ['questionnaire'],
};

/** An audit's life from its end to its beginning: each part may import those named here, and is known to no other. */
const auditRooms = {
  submission: ['check-in', 'answering', 'attachments', 'team', 'reports', 'schedules'],
  stock: ['answering', 'attachments', 'reports'],
  answering: ['check-in', 'attachments', 'team', 'reports'],
  'check-in': ['team', 'schedules', 'reports', 'questionnaires'],
  attachments: ['reports'],
  team: ['schedules', 'reports'],
  offline: ['schedules', 'questionnaires'],
  schedules: ['reports'],
  reports: ['questionnaires'],
  questionnaires: [],
};

const features = readdirSync('./src/features', { withFileTypes: true }).filter((entry) => entry.isDirectory());

const zonesOf = (folder, rooms, everywhere = []) =>
  Object.entries(rooms).map(([room, allowed]) => ({
    target: `${folder}/${room}`,
    from: folder,
    except: [room, ...allowed, ...everywhere].map((name) => `./${name}`),
    message: `${room} may import only: ${allowed.join(', ') || 'its own files'}.`,
  }));

const featureZones = features.map(({ name }) => ({
  target: `./src/features/${name}`,
  from: './src/features',
  except: [...[name, ...(featurePairs[name] ?? [])], ...sharedFeatures.slice(sharedFeatures.indexOf(name) + 1)].map(
    (feature) => `./${feature}`,
  ),
  message: `The table in eslint.config.mjs doesn't name this pair of features.`,
}));

export default tseslint.config(
  { ignores: ['node_modules/', 'dist/', '.expo/', 'public/', 'test-results/', '.data/', 'android/', 'ios/'] },
  ...tseslint.configs.recommended,
  {
    plugins: { 'import-x': importX, 'react-hooks': reactHooks },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver({ project: './tsconfig.json' })],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts', '.tsx'] },
    },
    rules: {
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      'import-x/no-restricted-paths': [
        'error',
        {
          zones: [
            // What tests share.
            ...zonesOf('./src', rooms, ['testing']),
            ...zonesOf('./src/audits', auditRooms),
            ...featureZones,
            {
              target: './backend',
              from: './src',
              except: ['./domain'],
              message: 'The back end shares only the domain with the app.',
            },
            { target: './src', from: './backend', message: 'The app knows the back end only over HTTP.' },
          ],
        },
      ],
      'import-x/order': [
        'error',
        {
          groups: ['builtin', 'external', 'internal', ['parent', 'sibling', 'index']],
          pathGroups: [{ pattern: '@/**', group: 'internal' }],
          pathGroupsExcludedImportTypes: ['builtin'],
          'newlines-between': 'always',
          alphabetize: { order: 'asc', caseInsensitive: true },
        },
      ],
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            { group: ['../*'], message: "Use './' for a neighbour and '@/' for everything else." },
            {
              group: ['tamagui', '@tamagui/*'],
              message: "Screens take everything visual from '@/ui'.",
            },
          ],
          paths: [
            {
              name: 'lucide-react-native',
              message: "Import one icon: 'lucide-react-native/icons/<name>'. The index brings all of them.",
            },
            { name: 'dayjs', message: "Import it with its extensions from '@/domain/dates'." },
            {
              name: '@tanstack/react-query',
              importNames: ['useQuery', 'useInfiniteQuery', 'queryOptions', 'useMutation'],
              message: "Those of '@/services/query' take no whole reply, in which a refusal would pass for an answer.",
            },
          ],
        },
      ],
      'react-hooks/rules-of-hooks': 'error',
      'react-hooks/exhaustive-deps': 'error',
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
    },
  },
  {
    // Here, a circle through types alone counts, too.
    files: ['backend/**'],
    rules: { 'import-x/no-cycle': ['error', { ignoreExternal: true, includeTypes: true }] },
  },
  {
    files: ['src/**'],
    ignores: ['**/*.test.*'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'ExpressionStatement > AwaitExpression > CallExpression[callee.object.property.name=/^client/]',
          message: 'Nobody reads this reply, and it may be a refusal: give it to dataOf.',
        },
        {
          selector:
            'ImportDeclaration[source.value=/^@.audits.reports/] ImportSpecifier[imported.name="questionnaireRepository"]',
          message: 'Reports are read and written through reportService.',
        },
        {
          selector: 'CallExpression[callee.property.name=/^(pre)?fetchQuery$/] Property[key.name="queryFn"]',
          message: 'Fetch what queryOptions made: it takes no whole reply.',
        },
      ],
    },
  },
  {
    files: ['src/ui/**'],
    rules: {
      'no-restricted-imports': ['error', { patterns: [{ group: ['../*'], message: "Use './' or '@/'." }] }],
    },
  },
  {
    // The first two are where libraries get their extensions; the others share tools outside src/, which '@/' doesn't reach.
    files: [
      'src/domain/dates.ts',
      'src/services/query/**',
      'scripts/{endure,phone-screens}.ts',
      'e2e/**',
      'phone/**',
      'bench/**',
    ],
    rules: { 'no-restricted-imports': 'off' },
  },
  {
    files: ['**/*.{js,cjs}'],
    rules: { '@typescript-eslint/no-require-imports': 'off' },
  },
);
