import { type SKUCategory } from './inventory-repository';

/** How far a name may be from the text: each wrong letter counts by its share, each letter before it a hundredth. */
const TOLERANCE = 0.3;

/**
 * Whether a text stands near the beginning of a name, with slips: one letter in four may be wrong, missing or too many. A
 * single letter finds only a name that is just that. Both are in lower case.
 */
export function isNameLike(name: string, text: string): boolean {
  if (text.length < 2) return name === text;
  const position = name.indexOf(text);
  if (position >= 0 && position / 100 <= TOLERANCE) return true;
  // For each letter of the text: the least number of slips up to it, and where in the name that begins.
  const slips = Array.from({ length: text.length + 1 }, (_, at) => at);
  const starts = slips.map(() => 0);
  for (let end = 1; end <= name.length; end++) {
    // As they were before this letter of the name.
    let [slipsBefore, startBefore] = [0, end - 1];
    starts[0] = end;
    for (let at = 1; at <= text.length; at++) {
      const replaced = slipsBefore + (text[at - 1] === name[end - 1] ? 0 : 1);
      const replacedStart = startBefore;
      slipsBefore = slips[at]!;
      startBefore = starts[at]!;
      const [extra, missing] = [slipsBefore + 1, slips[at - 1]! + 1];
      const least = Math.min(replaced, extra, missing);
      slips[at] = least;
      if (least === replaced) starts[at] = replacedStart;
      else if (least !== extra) starts[at] = starts[at - 1]!;
    }
    if (slips[text.length]! / text.length + starts[text.length]! / 100 <= TOLERANCE) return true;
  }
  return false;
}

/** Looked at before the next key or touch gets its turn. */
const AT_ONCE = 1_000;

/** The products whose names are like the text, in their categories. Nothing when it was called off. */
export async function searchAndGroupSKUs(
  categories: SKUCategory[],
  search: string,
  isCalledOff: () => boolean = () => false,
): Promise<SKUCategory[] | undefined> {
  const text = search.toLowerCase();
  if (!text) return categories;
  const found: SKUCategory[] = [];
  let looked = 0;
  for (const { category, skus } of categories) {
    const matches = [];
    for (const product of skus) {
      if (++looked % AT_ONCE === 0) await new Promise((resolve) => setTimeout(resolve, 0));
      if (isCalledOff()) return undefined;
      if (isNameLike(product.name.toLowerCase(), text)) matches.push(product);
    }
    if (matches.length > 0) found.push({ category, skus: matches });
  }
  return found;
}
