import { type Device } from '../device/phone';

/** The phone around this world. All else in this folder runs within the app's own JavaScript, as native code sees it. */
export const device = (globalThis as unknown as { device: Device }).device;
