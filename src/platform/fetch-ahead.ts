import { type FetchAhead } from './contracts';

export const fetchAhead: FetchAhead = () => undefined;
