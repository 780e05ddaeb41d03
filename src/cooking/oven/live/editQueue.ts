import { mergeFields } from '@/base/mergeFields';
import type { CookSettingsChange } from '@/cooking/oven/settings/types';

export interface CookEdit {
  /** Id of the cooking function to change. Undefined for settings of the whole cook. */
  methodId?: string;
  updates: CookSettingsChange['updates'];
}

/** Shortest time between two changes sent to an oven's running cook, in ms. */
const EDIT_INTERVAL_MS = 1000;

/**
 * Creates a queue for changes of a running cook. The queue passes on the first change at once. Later changes wait, and
 * waiting changes of the same cooking function are combined.
 */
export function createEditQueue(sendEdit: (edit: CookEdit) => void) {
  let waiting: CookEdit[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  function sendNextEdit(): void {
    const [next, ...rest] = waiting;
    waiting = rest;
    timer = next && setTimeout(sendNextEdit, EDIT_INTERVAL_MS);
    if (next) sendEdit(next);
  }
  return {
    add(edit: CookEdit): void {
      const earlier = waiting.find(({ methodId }) => methodId === edit.methodId);
      if (earlier) earlier.updates = mergeFields(earlier.updates, edit.updates);
      else waiting.push({ ...edit });
      if (!timer) sendNextEdit();
    },
    getWaiting: (): readonly CookEdit[] => waiting,
    /** Stops the queue and returns the changes that were still waiting. */
    stop(): readonly CookEdit[] {
      clearTimeout(timer);
      timer = undefined;
      return waiting.splice(0);
    },
  };
}
