import type { TooltipId } from '@/state/tooltip/actions';

/** What the hints point at, where somebody sees it now. */
const places = new Set<readonly TooltipId[]>();
const waiting = new Set<() => void>();

export const isPlaced = (id: TooltipId): boolean => [...places].some((ids) => ids.includes(id));

/** Until the returned function is called, these hints have something to point at. */
export function openPlace(ids: readonly TooltipId[]): () => void {
  places.add(ids);
  for (const look of [...waiting]) look();
  return () => void places.delete(ids);
}

/** Settles as soon as somebody sees what the hint points at. */
export const whenPlaced = (id: TooltipId): Promise<void> =>
  new Promise((resolve) => {
    function look() {
      if (!isPlaced(id)) return;
      waiting.delete(look);
      resolve();
    }
    waiting.add(look);
    look();
  });
