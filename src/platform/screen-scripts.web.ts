import { ctx as routeModules } from 'expo-router/_ctx';

import { type FetchScreen } from './contracts';

/** The file of the page at a path, with the layouts around it. */
function routeFilesOf(path: string): string[] {
  const pathOf = (file: string) =>
    file
      .replace(/^\.|\.tsx$/g, '')
      .replace(/\/\([^/]+\)/g, '')
      .replace(/\/index$/, '');
  const files: string[] = routeModules.keys();
  const page = files.find((file) => pathOf(file) === path.replace(/\/$/, ''));
  const isAround = (file: string) => file.endsWith('/_layout.tsx') && page?.startsWith(file.replace('_layout.tsx', ''));
  return page ? [page, ...files.filter(isAround)] : [];
}

const asked = new Set<string>();
const there = new Set<string>();

export const fetchScreen: FetchScreen = (path) => {
  const files = routeFilesOf(path).filter((file) => !there.has(file));
  if (files.length === 0) return undefined;
  files.forEach((file) => asked.add(file));
  return Promise.all(files.map(routeModules)).then(() => files.forEach((file) => there.add(file)));
};

/** Before anything may run: the layout around all pages is there from the start, and asking for it would run it. */
export function askForScreen(path: string): void {
  if (__DEV__) return;
  routeFilesOf(path)
    .filter((file) => file !== './_layout.tsx')
    .forEach(routeModules);
}

/**
 * When it starts, the router asks for every layout, and uses only those around the page. So another one is fetched when
 * something waits for it. While the app is being developed, all routes are there from the start.
 */
export const routeModulesInTime: typeof routeModules = Object.assign((file: string) => {
  if (__DEV__ || asked.has(file) || !file.endsWith('/_layout.tsx')) return routeModules(file);
  return { then: (...then: Parameters<Promise<unknown>['then']>) => routeModules(file).then(...then) };
}, routeModules);
