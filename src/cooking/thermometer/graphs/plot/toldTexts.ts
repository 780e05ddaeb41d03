import { type Ref, useImperativeHandle, useState, useSyncExternalStore } from 'react';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

/** The texts that a graph tells the view beside it. They change with every frame of a moving finger. */
function createToldTexts() {
  let texts: Partial<Record<GraphKey, string>> = {};
  const listeners = new Set<() => void>();
  const change = (next: typeof texts) => {
    texts = next;
    for (const listener of listeners) listener();
  };
  return {
    get: (key: GraphKey) => texts[key],
    tell: (key: GraphKey) => (text: string) => change({ ...texts, [key]: text }),
    reset: () => change({}),
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

export type ToldTexts = ReturnType<typeof createToldTexts>;

/** Lets a graph tell temperatures through `ref`. The view itself isn't drawn again for them. */
export function useToldTexts(ref: Ref<GraphTextHandle> | undefined): ToldTexts {
  const [told] = useState(createToldTexts);
  useImperativeHandle(
    ref,
    () => ({
      timeTextOnChange: told.tell(GraphKey.TIME),
      internalTextOnChange: told.tell(GraphKey.INTERNAL),
      ambientTextOnChange: told.tell(GraphKey.AMBIENT),
      icTextOnChange: told.tell(GraphKey.IC),
      tip1TextOnChange: told.tell(GraphKey.TIP1),
      tip2TextOnChange: told.tell(GraphKey.TIP2),
      tip3TextOnChange: told.tell(GraphKey.TIP3),
      tip4TextOnChange: told.tell(GraphKey.TIP4),
      resetToDefault: told.reset,
    }),
    [told],
  );
  return told;
}

interface ToldTextProps {
  told: ToldTexts;
  sensor: GraphKey;
  /** The text while no finger is on the graph. */
  live: string;
}

/** Stands inside a text view. It is only a string, so that a moving finger costs no more than the new digits. */
export const ToldText = ({ told, sensor, live }: ToldTextProps): string =>
  useSyncExternalStore(told.subscribe, () => told.get(sensor)) ?? live;
