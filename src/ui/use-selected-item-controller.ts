import { useState } from 'react';

export type ItemId = string | number;
export type SelectedIds = ItemId | readonly ItemId[] | null;

/** Whether an id is ticked. Ids that were ticked once stay in it. */
type Selection = Record<string, boolean>;

interface Options {
  /** The owner's choice. Another one replaces the ticks; the same one, however often it is handed over, doesn't. */
  initialSelectedId?: SelectedIds;
  onOpenChange: (isOpen: boolean) => void;
  onSave: (ids: string[]) => void;
  onClear?: () => void;
}

function listOf(ids: SelectedIds | undefined): readonly ItemId[] {
  return Array.isArray(ids) ? ids : ids ? [ids as ItemId] : [];
}

const tick = (ids: readonly ItemId[]): Selection => Object.fromEntries(ids.map((id) => [id, true]));

/** Holds what is ticked in a sheet until it is saved. */
export function useSelectedItemController({ initialSelectedId, onOpenChange, onSave, onClear }: Options) {
  const given = listOf(initialSelectedId);
  const [selectedId, setSelectedId] = useState<Selection>(() => tick(given));

  const [seed, setSeed] = useState(given);
  if (seed.length !== given.length || seed.some((id, place) => id !== given[place])) {
    setSeed(given);
    setSelectedId(tick(given));
  }

  return {
    selectedId,

    toggleSelectedId(id: ItemId) {
      setSelectedId((ids) => ({ ...ids, [id]: ids[id] !== true }));
    },

    setSelectedIdValue(id: ItemId | readonly ItemId[], isSelected: boolean) {
      const changes = Object.fromEntries([id].flat().map((each) => [each, isSelected]));
      setSelectedId((ids) => ({ ...ids, ...changes }));
    },

    save() {
      onSave(Object.keys(selectedId).filter((id) => selectedId[id]));
      onOpenChange(false);
    },

    /** Leaves the sheet open. */
    clear() {
      onClear?.();
      setSelectedId((ids) => Object.fromEntries(Object.keys(ids).map((id) => [id, false])));
    },
  };
}
