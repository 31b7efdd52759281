import { getFrontScreen, openScreen } from './open-screen';

/**
 * Told of each address that opens the app, or comes to it from outside. A link to an issue or an audit would take the place of
 * another one that is in front, with all that is being done there: it opens over that.
 */
export function redirectSystemPath({
  path: link,
  initial: isStart,
}: {
  path: string;
  initial: boolean;
}): string | null {
  const address = link.replace(/^[\w+.-]+:\/+/, '/');
  const [path, query] = address.split('?');
  const front = getFrontScreen();
  if (isStart || !query || path !== front.path) return link;
  const isSame = [...new URLSearchParams(query)].every(([name, value]) => front.params[name] === value);
  if (!isSame) openScreen(address);
  return null;
}
