import type { TooltipId } from '@/state/tooltip/actions';

/** Hints whose target is visible now. */
const visibleTargets = new Set<readonly TooltipId[]>();
const waiting = new Set<() => void>();

export const isTooltipTargetVisible = (id: TooltipId): boolean =>
  [...visibleTargets].some((ids) => ids.includes(id));

/** Marks the target of these hints as visible until the returned function is called. */
export function markTooltipTargetVisible(ids: readonly TooltipId[]): () => void {
  visibleTargets.add(ids);
  for (const check of [...waiting]) check();
  return () => void visibleTargets.delete(ids);
}

/** Resolves as soon as the target of the hint is visible. */
export const awaitVisibleTooltipTarget = (id: TooltipId): Promise<void> =>
  new Promise((resolve) => {
    function checkTarget() {
      if (!isTooltipTargetVisible(id)) return;
      waiting.delete(checkTarget);
      resolve();
    }
    waiting.add(checkTarget);
    checkTarget();
  });
