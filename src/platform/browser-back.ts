import { type CloseFirst } from './contracts';

export const closeFirst: CloseFirst = () => () => undefined;
