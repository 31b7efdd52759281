// In this order: each builds on those before it.
import './engine';
import './dates';
import './fabric';
import './requests';
import './libraries';
import './expo-files';
import './expo-modules';
import { run } from './engine';
import { own } from './native-code';
import { call, emit } from './react-native';

export { countModules } from './modules';
export const runApplication = () =>
  call('AppRegistry', 'runApplication', 'main', { rootTag: 1, initialProps: {}, fabric: true });
export const tell = (event: string, payload?: object) => emit(event, own(payload));
/** As a bug that nothing catches. */
export const throwError = (message: string) =>
  run(() => {
    throw new Error(message);
  });
