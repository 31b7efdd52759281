import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { type AttachmentGroup } from '@/features/gallery/data/gallery-queries';

export type GridRow =
  | { kind: 'header'; key: string; group: AttachmentGroup }
  | { kind: 'tiles'; key: string; attachments: GalleryAttachment[]; isLast: boolean };

interface Shape {
  tilesPerRow: number;
  /** Each group stands under a header of its own. */
  hasHeaders: boolean;
  /** Keys of groups that show only that. */
  collapsed: ReadonlySet<string>;
}

/** Headers and rows of tiles are items of one list, however many pictures a group has: only those in view are drawn. */
export function getGridRows(groups: readonly AttachmentGroup[], { tilesPerRow, hasHeaders, collapsed }: Shape) {
  const rows: GridRow[] = [];
  for (const group of groups) {
    const { key, attachments } = group;
    if (hasHeaders) rows.push({ kind: 'header', key, group });
    if (collapsed.has(key)) continue;
    for (let start = 0; start < attachments.length; start += tilesPerRow) {
      const tiles = attachments.slice(start, start + tilesPerRow);
      rows.push({
        kind: 'tiles',
        key: `${key}/${tiles[0]!.id}`,
        attachments: tiles,
        isLast: hasHeaders && start + tilesPerRow >= attachments.length,
      });
    }
  }
  return rows;
}

interface Drawn {
  rows: readonly GridRow[];
  /** In points. */
  heightOf: (row: GridRow) => number;
}

/** How far down that now stands, in points, which stood at `offset` when the tiles had another size. */
export function followPicture(offset: number, before: Drawn, now: Drawn): number {
  let end = 0;
  const first = before.rows.find((row) => (end += before.heightOf(row)) > offset);
  const isThere = (row: GridRow) =>
    first?.kind === 'tiles' && row.kind === 'tiles'
      ? row.attachments.includes(first.attachments[0]!)
      : row.kind === first?.kind && row.key === first.key;
  let top = 0;
  for (const row of now.rows) {
    if (isThere(row)) return top;
    top += now.heightOf(row);
  }
  return 0;
}
