import { mergeEntries } from '@/audits/answering/merge-entries';
import { isSame } from '@/audits/reports/same-content';
import { type SKUDetail } from '@/domain/stock-report';

/** A product of which this phone has entered something that the server doesn't have yet. */
export interface EnteredProduct {
  entry: SKUDetail;
  /** What the server had of it, on which the entry was made. Earlier versions of the app haven't noted that. */
  before?: SKUDetail;
  /** When it was counted last: an ISO date. */
  countedAt?: string;
  /** All that may have come to the server from this phone since then, some of it without an answer. */
  known: SKUDetail[];
}

/** What was counted, without the types of movements that nobody has entered yet. */
const countOf = ({ final, movementIn, movementOut }: SKUDetail) =>
  movementIn || movementOut
    ? [...(movementIn ?? []).filter((one) => one.in != null), ...(movementOut ?? []).filter((one) => one.out != null)]
    : final;

const isSameCount = (one: SKUDetail | undefined, other: SKUDetail) => isSame(one && countOf(one), countOf(other));

/** Something of the product was entered, `last` being what was entered before. `before` is what the server had then. */
export function enterProduct(
  entry: SKUDetail,
  before: SKUDetail | undefined,
  at: string | undefined,
  last?: EnteredProduct,
): EnteredProduct {
  const known = before ? [before] : [];
  const isCounted = ![...known, ...(last ? [last.entry] : [])].some((one) => isSameCount(one, entry));
  return {
    entry,
    before: before ?? last?.before,
    countedAt: isCounted ? at : last?.countedAt,
    known: [...(last?.known ?? []), ...known, entry],
  };
}

/** Files that either phone has added stay, and those that either has taken out go. */
function joinFiles(kind: 'photos' | 'videos', { entry, before, known }: EnteredProduct, onServer: SKUDetail): string[] {
  const [entered = [], there = []] = [entry[kind], onServer[kind]];
  const added = entered.filter((path) => !before?.[kind]?.includes(path) && !there.includes(path));
  const isDeleted = (path: string) => !entered.includes(path) && known.some((one) => one[kind]?.includes(path));
  return [...there.filter((path) => !isDeleted(path)), ...added];
}

/**
 * Joins it with what the server has now. A count that somebody else has made since stays there, unless this phone has
 * counted the product later than that was saved.
 */
export function joinWithServer(entered: EnteredProduct, onServer: SKUDetail, savedAt = ''): SKUDetail {
  const { entry, before, countedAt, known } = entered;
  // Nobody else has changed it.
  if (known.some((one) => isSame(one, onServer))) return entry;
  const isCountedHere = before ? countedAt !== undefined : !isSameCount(before, entry);
  const isCountedElsewhere = !known.some((one) => isSameCount(one, onServer));
  const isOutdated = isCountedElsewhere && (!isCountedHere || Date.parse(savedAt) > Date.parse(countedAt ?? savedAt));
  const { final, isLowStock, movementIn, movementOut, totalIn, totalOut } = isOutdated ? onServer : entry;
  return {
    ...mergeEntries(before, entry, onServer),
    photos: joinFiles('photos', entered, onServer),
    videos: joinFiles('videos', entered, onServer),
    final,
    isLowStock,
    ...(movementIn && { movementIn, movementOut, totalIn, totalOut }),
  };
}
