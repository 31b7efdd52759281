import { capture } from './processes';
import { isProgram, placesOf, provide } from './provide';

const programs = ['Xvfb', 'xdotool', 'gjs'];

async function hasWebkit() {
  if (!programs.every((name) => placesOf(name).some(isProgram))) return false;
  const { code } = await capture('gjs', ['-c', "imports.gi.versions.WebKit2 = '4.1'; imports.gi.WebKit2"]);
  return code === 0;
}

/** The engine of Safari, and what plays its screen, mouse and keyboard. */
export const provideWebkit = () =>
  provide({
    reason: 'The journey in WebKit needs a window of it.',
    name: 'WebKit',
    packages: ['gir1.2-webkit2-4.1', 'gjs', 'xdotool', 'xvfb'],
    find: hasWebkit,
  });
