import { mergeFields } from '@/base/mergeFields';
import type { CookSettingsChange } from '@/cooking/oven/settings/types';

export interface CookEdit {
  /** The function that is changed; none for what belongs to the whole cook. */
  methodId?: string;
  updates: CookSettingsChange['updates'];
}

/** An oven gets changes of its running cook at least so far apart. */
const EDIT_INTERVAL_MS = 1000;

/** Lets a change pass at once. Those that follow too soon wait for their turn, and become one for each function. */
export function createEditQueue(pass: (edit: CookEdit) => void) {
  let waiting: CookEdit[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  function passNext(): void {
    const [next, ...rest] = waiting;
    waiting = rest;
    timer = next && setTimeout(passNext, EDIT_INTERVAL_MS);
    if (next) pass(next);
  }
  return {
    add(edit: CookEdit): void {
      const earlier = waiting.find(({ methodId }) => methodId === edit.methodId);
      if (earlier) earlier.updates = mergeFields(earlier.updates, edit.updates);
      else waiting.push({ ...edit });
      if (!timer) passNext();
    },
    getWaiting: (): readonly CookEdit[] => waiting,
    /** Ends the waiting, and answers what still waited. */
    stop(): readonly CookEdit[] {
      clearTimeout(timer);
      timer = undefined;
      return waiting.splice(0);
    },
  };
}
