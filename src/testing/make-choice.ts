/** Gives one of several with the same chance, and for the same seed always the same ones. */
export function makeChoice(seed: number) {
  let state = seed;
  return <Option>(...options: Option[]): Option => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) & 0x7fffffff;
    return options[Math.floor((state / 0x80000000) * options.length)]!;
  };
}
