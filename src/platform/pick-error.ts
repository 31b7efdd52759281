/** The device couldn't hand over what was picked: it lies in a cloud out of reach, for instance, or is damaged. */
export class PickError extends Error {
  override readonly name = 'PickError';
}
