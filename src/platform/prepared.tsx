/*
 * Mounts the children only while they are shown, so hiding them drops their state.
 */
import { type Prepared as Contract } from './contracts';

export const Prepared: Contract = ({ isShown, children }) => isShown && children;
