const palette = [
  '#FFB6C1',
  '#FFDAB9',
  '#FFF9C4',
  '#E6E6FA',
  '#D8BFD8',
  '#B0E0E6',
  '#C8E6C9',
  '#B2DFDB',
  '#F5C0C0',
  '#C2E3CE',
];

/** The sum of its characters chooses a member's colour, so that every phone shows the same. One that is taken gives the next. */
export function getMemberColors(userIDs: string[]): Record<string, string> {
  const colors: Record<string, string> = {};
  for (const userID of userIDs) {
    const sum = [...Array(userID.length).keys()].reduce((total, at) => total + userID.charCodeAt(at), 0);
    const ownFirst = palette.map((_, step) => palette[(sum + step) % palette.length]!);
    const taken = Object.values(colors);
    colors[userID] = ownFirst.find((color) => !taken.includes(color)) ?? ownFirst[0]!;
  }
  return colors;
}
