const { readFileSync } = require('node:fs');
const path = require('node:path');

const { parseSync } = require('@babel/core');
const reactNativeWeb = require('babel-plugin-react-native-web/src/moduleMap');

/**
 * The bundler takes whole files, and these entries name hundreds of them: a page would load the calendar to draw a
 * button. So the built app imports each name from the file that makes it, and what an entry does beside naming files isn't
 * done: see `skippedOnPurpose`.
 */
const entries = [
  '@/ui',
  ...['expo-router', 'expo-router/react-navigation', '@shopify/flash-list'],
  'tamagui',
  ...['expo-file-system', 'expo-notifications', 'expo-updates'],
  ...['@sentry/browser', '@sentry/core', '@sentry/react', '@sentry/react-native', '@sentry-internal/browser-utils'],
  ...['@tanstack/query-core', '@tanstack/react-query'],
];

/** Statements that entries run and the built app skips, by how they begin. Any other one stops the build. */
const skippedOnPurpose = [
  // It makes React global, and `requestAnimationFrame` where there is none: no phone or browser needs either.
  'import "./setup.',
  // These set up the kit's views. src/ui/ui-kit-provider.tsx imports the whole file that holds them, so they run.
  ...['getBaseViews();', 'setupHooks({'],
  // It refuses phones that draw in React Native's old way, which is gone.
  'if (!(0, isNewArch_1.isNewArch)()) {',
  // A warning in Expo's own app, which can't run this one.
  'if (isRunningInExpoGo() && !areWeTestingWithJest()) {',
  // There is nothing in it but types.
  'require("./global");',
  // Not in a built app.
  "if (process.env.NODE_ENV !== 'production') {",
];

/** Files that offer what no file of a package makes under the name that others know, or stand for parts without a use. */
const namesThere = {
  'router-names.js': [
    ...['CommonActions', 'StackHeader', 'UNSTABLE_UnhandledLinkingContext'],
    ...['isNativeTabTrigger', 'convertTabPropsToOptions'],
  ],
  'reporting-names.js': ['_INTERNAL_enhanceErrorWithSentryInfo'],
};

/** These packages come compiled: `const core_1 = require("./core")`, and `core_1.useTheme` where that is used. */
const isCompiled = (file) =>
  /node_modules[\\/](expo-router[\\/](build[\\/]|react-navigation\.js)|@shopify[\\/]flash-list[\\/]dist[\\/])/.test(
    file,
  );

/** Gives each name that is used of such a `core_1` a `require` of its own. */
function requireSingly(statement, types, isForBrowsers) {
  const [{ id, init }] = statement.node.declarations;
  const source = init?.callee?.name === 'require' && init.arguments[0].value;
  const isReactNative = source === 'react-native' && isForBrowsers;
  if (!types.isIdentifier(id) || !(isReactNative || /^\./.test(source))) return;
  const uses = statement.scope.getBinding(id.name).referencePaths.map(({ parent }) => parent);
  const names = new Set(uses.map((use) => use.property?.name));
  const isNamed = uses.every(
    (use) => types.isMemberExpression(use, { computed: false }) && use.object.name === id.name,
  );
  if (!isNamed || (isReactNative && ![...names].every((name) => reactNativeWeb[name]))) return;

  const own = (name) => types.identifier(`${id.name}_${name}`);
  uses.forEach((use) => {
    use.object = own(use.property.name);
    if (isReactNative) use.property = types.identifier('default');
  });
  const maker = (name) => (isReactNative ? `react-native-web/dist/exports/${name}` : `${source}?${name}`);
  statement.replaceWithMultiple(
    [...names].map((name) => {
      const call = types.callExpression(types.identifier('require'), [types.stringLiteral(maker(name))]);
      return types.variableDeclaration('const', [types.variableDeclarator(own(name), call)]);
    }),
  );
}

/** The plugin for Babel. What the names lead to is found out by the bundler: Babel's results outlive a changed entry. */
const importSingly = ({ types, caller }) => {
  const isForBrowsers = caller((one) => one?.platform === 'web');
  return {
    visitor: {
      Program(program, { filename }) {
        if (isCompiled(filename)) {
          for (const statement of program.get('body')) {
            if (statement.isVariableDeclaration()) requireSingly(statement, types, isForBrowsers);
          }
          program.scope.crawl();
          return;
        }
        for (const statement of program.get('body')) {
          const { importKind, exportKind, source, specifiers } = statement.node;
          const isImport = statement.isImportDeclaration();
          if (!isImport && !statement.isExportNamedDeclaration()) continue;
          if (!entries.includes(source?.value) || [importKind, exportKind].includes('type')) continue;
          if (!specifiers.every((one) => types.isImportSpecifier(one) || types.isExportSpecifier(one))) continue;
          const values = specifiers.filter((one) => ![one.importKind, one.exportKind].includes('type'));
          statement.replaceWithMultiple(
            values.map((one) => {
              const maker = types.stringLiteral(`${source.value}?${(one.imported ?? one.local).name}`);
              const single = isImport
                ? types.importDeclaration([one], maker)
                : types.exportNamedDeclaration(null, [one], maker);
              // By its place the bundler knows an import from a `require`, which may lead to another build of a package.
              return Object.assign(single, { loc: statement.node.loc });
            }),
          );
        }
        program.scope.crawl();
      },
    },
  };
};

const known = new Map();

/** How a compiled file makes or names something: nobody misses that who doesn't ask for it. */
const making =
  /^(["']use |(async )?(function|class|const|let|var) |exports\.|Object\.defineProperty\(exports,|(__exportStar\(|module\.exports = )require\()/;

/** The lines of a compiled file are all alike. */
function readCompiledExports(text) {
  const find = (pattern) => [...text.matchAll(pattern)].map(([, ...found]) => found);
  const sources = new Map(find(/^(?:const|var) (\w+) = require\("(.+)"\);$/gm));
  const names = new Map(find(/^exports\.(\w+) = (?!.*void 0;$)/gm).map(([name]) => [name, {}]));
  for (const [name, id, made] of find(
    /^Object\.defineProperty\(exports, "(\w+)", .* return (\w+)\.(\w+); \} \}\);$/gm,
  )) {
    names.set(name, name === made ? { from: sources.get(id), name } : {});
  }
  const collected = find(/^(?:__exportStar\(|module\.exports = )require\(["'](.+)["']\)(?:, exports\))?;$/gm).flat();
  const done = find(/^([^\s})/].*)$/gm)
    .flat()
    .filter((line) => !making.test(line));
  return { names, collected, done };
}

/**
 * Where the names come from that a file exports: `from` is missing for those that it makes itself. `done` are the
 * statements that run although nobody asks for a name.
 */
function readExports(file) {
  if (known.has(file)) return known.get(file);
  if (isCompiled(file)) {
    known.set(file, readCompiledExports(readFileSync(file, 'utf8')));
    return known.get(file);
  }
  const options = { babelrc: false, configFile: false, parserOpts: { plugins: ['typescript'] } };
  const text = readFileSync(file, 'utf8');
  const { body } = parseSync(text, options).program;
  const imported = new Map();
  for (const { type, source, specifiers } of body) {
    if (type !== 'ImportDeclaration') continue;
    specifiers.forEach((one) => imported.set(one.local.name, { from: source.value, name: one.imported?.name }));
  }
  const names = new Map();
  for (const { type, source, specifiers, declaration } of body) {
    if (type !== 'ExportNamedDeclaration') continue;
    for (const { local, exported } of specifiers) {
      const origin = source ? { from: source.value, name: local.name } : imported.get(local.name);
      // Under another name it can only be had here.
      names.set(exported.name, origin?.name === exported.name ? origin : {});
    }
    const made = declaration?.declarations ?? (declaration ? [declaration] : []);
    made.forEach(({ id }) => names.set(id.name, {}));
  }
  const collected = body.filter(({ type }) => type === 'ExportAllDeclaration').map(({ source }) => source.value);
  const done = body
    .filter(
      ({ type, specifiers }) => !type.endsWith('Declaration') || (type === 'ImportDeclaration' && !specifiers.length),
    )
    .map(({ start, end }) => text.slice(start, end));
  known.set(file, { names, collected, done });
  return known.get(file);
}

function expectNothingDone(file) {
  const missed = readExports(file).done.find(
    (statement) => !skippedOnPurpose.some((known) => statement.startsWith(known)),
  );
  if (!missed) return;
  const place = path.relative(path.join(__dirname, '..'), file);
  throw new Error(`The built app skips ${place}, which does more than naming files. scripts/single-imports.js must know:
${missed}`);
}

/** The file that makes a name which `file` exports. `resolve` finds the file that another one imports. */
function findMaker(name, file, resolve) {
  if (!/\.m?[jt]s$/.test(file)) return undefined;
  const { names, collected } = readExports(file);
  const origin = names.get(name);
  if (origin?.from) {
    expectNothingDone(file);
    const next = resolve(file, origin.from);
    return findMaker(name, next, resolve) ?? next;
  }
  if (origin) return file;
  for (const from of collected) {
    const maker = findMaker(name, resolve(file, from), resolve);
    if (!maker) continue;
    expectNothingDone(file);
    return maker;
  }
  return undefined;
}

/** The resolver's part: the file behind "@/ui?Button", or nothing for any other request. */
function resolveSingly(context, request, platform) {
  const [entry, name] = request.split('?');
  if (!name || !(entries.includes(entry) || isCompiled(context.originModulePath))) return undefined;
  const nameFile = Object.keys(namesThere).find((file) => namesThere[file].includes(name));
  if (nameFile) return { type: 'sourceFile', filePath: path.join(__dirname, nameFile) };
  const resolve = (originModulePath, from) =>
    context.resolveRequest({ ...context, originModulePath }, from, platform).filePath;
  const file = resolve(context.originModulePath, entry);
  return { type: 'sourceFile', filePath: findMaker(name, file, resolve) ?? file };
}

module.exports = { importSingly, resolveSingly };
