/** Asks how satisfied people are. There is no survey yet, so whoever triggers it goes on at once. */
export const npsController = {
  trigger: (onCompleted: () => void): void => onCompleted(),
};
