import { DOUBLE_PRESS_MS, useIsNew } from '@/ui/design/controls/useIsNew';

/** How long a press on what has just come, in ms, was meant for what lay there before. */
export const arrival = {
  /** It may be the second half of the press that opened a dialog. */
  asked: DOUBLE_PRESS_MS,
  /** A person who is about to press something has to see first what has come over it. */
  unasked: 1000,
};

/** Whether nothing in a dialog counts yet. */
export function useIsArriving(isUnasked: boolean): boolean {
  const durationMs = isUnasked ? arrival.unasked : arrival.asked;
  const isNew = useIsNew(undefined, durationMs);
  return isNew && durationMs > 0;
}
