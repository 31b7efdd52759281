/** Halves go up, also below 0: -0.125 becomes -0.12. */
export const roundInTwoDecimalPlaces = (value: number) => Math.round(value * 100) / 100;
