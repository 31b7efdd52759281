import { requireOptionalNativeModule } from 'expo';

/** In modules/device-clock. Android alone lets an app read this setting. */
const deviceClock = requireOptionalNativeModule<{ isAutomatic(): boolean }>('DeviceClock');

/** Whether the network sets date, time and time zone. Also true where the device doesn't tell. */
export const isClockAutomatic = (): boolean => deviceClock?.isAutomatic() ?? true;
