import { useAtom } from 'jotai';
import { useMemo } from 'react';

import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { type AttachmentGroup } from '@/features/gallery/data/gallery-queries';
import { personalCell } from '@/services/stores/personal-cell';

/** What is ticked in the library; nothing while there are no ticks to be made. */
export interface Selection {
  attachments: ReadonlyMap<string, GalleryAttachment>;
  /** Keys of the groups that were ticked as a whole. Some of their attachments may have been taken out since. */
  groups: ReadonlySet<string>;
}

const nothing: Selection = { attachments: new Map(), groups: new Set() };

export function toggleAttachment(selection: Selection, attachment: GalleryAttachment): Selection {
  const attachments = new Map(selection.attachments);
  if (!attachments.delete(attachment.id)) attachments.set(attachment.id, attachment);
  return { ...selection, attachments };
}

export function toggleGroup(selection: Selection, { key, attachments: members }: AttachmentGroup): Selection {
  const attachments = new Map(selection.attachments);
  const groups = new Set(selection.groups);
  if (groups.delete(key)) {
    members.forEach(({ id }) => attachments.delete(id));
  } else {
    groups.add(key);
    members.forEach((attachment) => attachments.set(attachment.id, attachment));
  }
  return { attachments, groups };
}

export function tickedOf({ attachments, groups }: Selection, { key, attachments: members }: AttachmentGroup) {
  if (!groups.has(key)) return 'none';
  return members.every(({ id }) => attachments.has(id)) ? 'all' : 'some';
}

/** How many attachments the ticked ones stand for. */
export const countAttachments = ({ attachments }: Selection) =>
  [...attachments.values()].reduce((sum, { noOfAttachments = 1 }) => sum + noOfAttachments, 0);

/** The home area draws only the screen in front: what is ticked must outlast a look at a search or a lost network. */
const keptSelectionAtom = personalCell<{ subject?: string; selection?: Selection }>({});

/** What is selected of what the library shows, its `subject`. */
export function useGallerySelection(subject: string) {
  const [kept, setKept] = useAtom(keptSelectionAtom);
  const actions = useMemo(() => {
    const change = (next: (selection: Selection) => Selection) =>
      setKept((last) =>
        last.subject === subject && last.selection ? { subject, selection: next(last.selection) } : last,
      );
    return {
      start: () => setKept({ subject, selection: nothing }),
      stop: () => setKept({}),
      toggleAttachment: (attachment: GalleryAttachment) =>
        change((selection) => toggleAttachment(selection, attachment)),
      toggleGroup: (group: AttachmentGroup) => change((selection) => toggleGroup(selection, group)),
    };
  }, [subject, setKept]);
  return { selection: kept.subject === subject ? kept.selection : undefined, ...actions };
}

export type GallerySelection = ReturnType<typeof useGallerySelection>;
