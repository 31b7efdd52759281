/*
 * Makes the small pictures of an issue card once, when the module loads, so that the cards of a
 * long list share the same components. Signs are grey lines, flags are filled shapes.
 */
import { color } from '@/ui';
import { flagPath } from '@/ui/glyphs';
import { lineSign } from '@/ui/line-sign';
import { drawing } from '@/ui/plain-views';

const sign = (path: string) => lineSign(14, color.neutralGray600, path);

export const PersonSign = sign(
  'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0M9 10a3 3 0 1 0 6 0a3 3 0 1 0 -6 0M7 20.7V19a2 2 0 0 1 2-2h6a2 2 0 0 1 2 2v1.7',
);
export const PlaceSign = sign(
  'M20 10c0 5-5.5 10.2-7.4 11.8a1 1 0 0 1-1.2 0C9.5 20.2 4 15 4 10a8 8 0 0 1 16 0M9 10a3 3 0 1 0 6 0a3 3 0 1 0 -6 0',
);
export const TimeSign = sign('M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0M12 6v6l4 2');

const flag = (fill: string) => drawing({ width: 16, height: 16, scale: 24, paths: [{ d: flagPath, fill }] });

/**
 * IssueCard looks these up by 'red' or 'yellow', so the keys must stay.
 */
export const flags = { red: flag(color.indicatorred), yellow: flag(color.indicatoryellow) };
