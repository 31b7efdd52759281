const fileNames = require('@expo/metro-config/build/serializer/computeChunkFilenames');
const { Chunk } = require('@expo/metro-config/build/serializer/serializeChunks');

/** Bytes. What several pages need is copied into each up to here: the browser keeps the first copy that it meets. */
const copiedAtMost = 50_000;

const mustFollow = "Expo's exporter has changed, and scripts/page-scripts.js must follow";

/** The shared scripts that must be there before a page's own one. */
const scriptsBeside = new WeakMap();

const without = (modules, ...others) =>
  new Set([...modules].filter((module) => !others.some((other) => other.has(module))));

const sizeOf = (modules) =>
  modules.flatMap(({ output }) => output).reduce((size, { data }) => size + (data.code?.length ?? 0), 0);

/**
 * Expo's exporter puts whatever two pages share into one script, and every page waits for all of it. Here that script
 * holds what every page needs, and nothing else: what the app's first file asks for, and `frame`, the layout around all
 * pages. Modules that the same pages need come together in a script that only these load.
 */
function placeModules({ chunks, chunksByPath }, frame) {
  const entry = [...chunks].find(({ isEntry, isAsync }) => isEntry && !isAsync);
  if (entry?.getPlatform() !== 'web') return;
  const common = [...chunks].find(({ name }) => name === '/__common.js');
  if (!common) throw new Error(`${mustFollow}: it makes no /__common.js`);
  const { graph, options, requiredChunks } = common;

  const dependenciesOf = (module, isFetched) =>
    [...module.dependencies.values()]
      .filter(({ data }) => (isFetched ? data.data.asyncType === 'async' : !data.data.asyncType))
      .map(({ absolutePath }) => graph.dependencies.get(absolutePath))
      .filter(Boolean);
  const closureOf = (roots) => {
    const modules = new Set(roots);
    // A set also goes through what is added on the way.
    for (const module of modules) dependenciesOf(module, false).forEach((next) => modules.add(next));
    return modules;
  };

  const onEveryPage = [...entry.entries].flatMap((module) => dependenciesOf(module, true));
  common.deps = without(closureOf([...onEveryPage, graph.dependencies.get(frame)]), entry.deps);
  common.deps.forEach(({ path }) => chunksByPath.set(path, common));

  chunks.forEach((chunk) => chunk.isAsync && !chunk.sealed && chunks.delete(chunk));
  const fetched = new Set([...graph.dependencies.values()].flatMap((module) => dependenciesOf(module, true)));
  const pagesOf = new Map();
  for (const module of without(fetched, entry.deps, common.deps)) {
    const page = new Chunk(module.path, new Set([module]), graph, options, true);
    page.requiredChunks = requiredChunks;
    page.deps = without(closureOf([module]), entry.deps, common.deps);
    page.deps.forEach((one) => pagesOf.set(one, [...(pagesOf.get(one) ?? []), page]));
    chunks.add(page);
    chunksByPath.set(module.path, page);
  }

  const groups = new Map();
  for (const [module, pages] of pagesOf) {
    const key = pages.map(({ name }) => name).join();
    groups.set(key, [...(groups.get(key) ?? []), module]);
  }
  for (const modules of groups.values()) {
    const pages = pagesOf.get(modules[0]);
    if (sizeOf(modules) * (pages.length - 1) <= copiedAtMost) continue;
    const shared = new Chunk('/__shared.js', new Set(modules), graph, options, true);
    shared.requiredChunks = requiredChunks;
    chunks.add(shared);
    for (const page of pages) {
      page.deps = without(page.deps, shared.deps);
      scriptsBeside.set(page, [...(scriptsBeside.get(page) ?? []), shared]);
    }
  }
}

/**
 * The exporter has no setting for this. Right before it names its scripts, all of them are known and none is written.
 * Where a page needs others beside its own script, `import()` is given a list: src/entry.web.ts loads it.
 */
function splitByPage(frame) {
  const { precomputeChunkFilenames } = fileNames;
  fileNames.precomputeChunkFilenames = (build) => {
    placeModules(build, frame);
    return precomputeChunkFilenames(build);
  };

  const { getAsyncChunkTargets, getComputedPathsForAsyncDependencies } = Chunk.prototype;
  if (!precomputeChunkFilenames || !getAsyncChunkTargets || !getComputedPathsForAsyncDependencies) {
    throw new Error(mustFollow);
  }
  // A script's name changes with those of all scripts that it names.
  Chunk.prototype.getAsyncChunkTargets = function (chunksByPath) {
    const targets = getAsyncChunkTargets.call(this, chunksByPath);
    targets.forEach((page) => scriptsBeside.get(page)?.forEach((shared) => targets.add(shared)));
    return targets;
  };
  Chunk.prototype.getComputedPathsForAsyncDependencies = function (chunksByPath, names) {
    const addresses = getComputedPathsForAsyncDependencies.call(this, chunksByPath, names);
    for (const [path, address] of Object.entries(addresses ?? {})) {
      const page = chunksByPath.get(path);
      const folder = address.slice(0, -names.get(page).length);
      const shared = scriptsBeside.get(page)?.map((chunk) => folder + names.get(chunk));
      if (shared) addresses[path] = [address, ...shared];
    }
    return addresses;
  };
}

module.exports = { splitByPage };
