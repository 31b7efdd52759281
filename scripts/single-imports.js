const { readFileSync } = require('node:fs');

const { parseSync } = require('@babel/core');

/**
 * The bundler takes whole files, and these entries name hundreds of them: a page would load the calendar to draw a
 * button. So the built app imports each name from the file that makes it. No entry may do anything but name files.
 */
const entries = [
  '@/ui',
  'tamagui',
  ...['expo-file-system', 'expo-notifications', 'expo-updates'],
  ...['@sentry/browser', '@sentry/core', '@sentry/react'],
  ...['@tanstack/query-core', '@tanstack/react-query'],
];

/** The plugin for Babel. What the names lead to is found out by the bundler: Babel's results outlive a changed entry. */
const importSingly = ({ types }) => ({
  visitor: {
    Program(program) {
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
});

const known = new Map();

/** Where the names come from that a file exports: `from` is missing for those that it makes itself. */
function readExports(file) {
  if (known.has(file)) return known.get(file);
  const options = { babelrc: false, configFile: false, parserOpts: { plugins: ['typescript'] } };
  const { body } = parseSync(readFileSync(file, 'utf8'), options).program;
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
  known.set(file, { names, collected });
  return known.get(file);
}

/** The file that makes a name which `file` exports. `resolve` finds the file that another one imports. */
function findMaker(name, file, resolve) {
  if (!/\.m?[jt]s$/.test(file)) return undefined;
  const { names, collected } = readExports(file);
  const origin = names.get(name);
  if (origin?.from) {
    const next = resolve(file, origin.from);
    return findMaker(name, next, resolve) ?? next;
  }
  if (origin) return file;
  for (const from of collected) {
    const maker = findMaker(name, resolve(file, from), resolve);
    if (maker) return maker;
  }
  return undefined;
}

/** The resolver's part: the file behind "@/ui?Button", or nothing for any other request. */
function resolveSingly(context, request, platform) {
  const [entry, name] = request.split('?');
  if (!name || !entries.includes(entry)) return undefined;
  const resolve = (originModulePath, from) =>
    context.resolveRequest({ ...context, originModulePath }, from, platform).filePath;
  const file = resolve(context.originModulePath, entry);
  return { type: 'sourceFile', filePath: findMaker(name, file, resolve) ?? file };
}

module.exports = { importSingly, resolveSingly };
