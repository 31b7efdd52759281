import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';

/** Where a line of a built script comes from: a package, or a room of the app. A module begins on a line of its own. */
function packageOf(map: SourceMap, line: number, length: number): string {
  // A module's first characters are the bundler's; its own code follows somewhere behind them.
  for (let column = 10; column < length; column = Math.ceil(column * 1.3)) {
    const found = map.findEntry(line, column);
    if (!('originalSource' in found) || found.generatedLine !== line || !found.originalSource) continue;
    const [, name] =
      /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(found.originalSource) ??
      /(src\/[^/]+)/.exec(found.originalSource) ??
      [];
    if (name) return name;
  }
  return 'the bundler';
}

/** Bytes by package, the largest first, of built scripts that have their source maps beside them. */
export function measurePackages(scripts: string[]): [name: string, bytes: number][] {
  const sizes = new Map<string, number>();
  for (const script of scripts) {
    const map = new SourceMap(JSON.parse(readFileSync(`${script}.map`, 'utf8')));
    readFileSync(script, 'utf8')
      .split('\n')
      .forEach((text, line) => {
        const name = packageOf(map, line, text.length);
        sizes.set(name, (sizes.get(name) ?? 0) + text.length);
      });
  }
  return [...sizes].sort(([, a], [, b]) => b - a);
}
