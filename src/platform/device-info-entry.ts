/** Where a browser keeps the id that it made for itself. A sign-out must leave the entry: it names the device. */
export const DEVICE_ID_ENTRY = 'deviceId';
