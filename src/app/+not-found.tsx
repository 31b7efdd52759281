/** An address that leads nowhere, from an old link for instance, leads home. */
export { default } from './index';
