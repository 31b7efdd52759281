/*
 * Fetches nothing and returns undefined, so a caller has no promise to wait for.
 */
import { type FetchScreen } from './contracts';

export const fetchScreen: FetchScreen = () => undefined;
