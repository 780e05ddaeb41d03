import { type Ref, useImperativeHandle, useState, useSyncExternalStore } from 'react';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

/** Stores the texts that a graph sends to the view beside it. They change with every frame while a finger moves. */
function createScrubTexts() {
  let texts: Partial<Record<GraphKey, string>> = {};
  const listeners = new Set<() => void>();
  const change = (next: typeof texts) => {
    texts = next;
    for (const listener of listeners) listener();
  };
  return {
    get: (key: GraphKey) => texts[key],
    createSetter: (key: GraphKey) => (text: string) => change({ ...texts, [key]: text }),
    reset: () => change({}),
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

export type ScrubTexts = ReturnType<typeof createScrubTexts>;

/** Returns a store of the texts that a graph sends through `ref`. New texts don't render the calling view again. */
export function useScrubTexts(ref: Ref<GraphTextHandle> | undefined): ScrubTexts {
  const [scrubTexts] = useState(createScrubTexts);
  useImperativeHandle(
    ref,
    () => ({
      timeTextOnChange: scrubTexts.createSetter(GraphKey.TIME),
      internalTextOnChange: scrubTexts.createSetter(GraphKey.INTERNAL),
      ambientTextOnChange: scrubTexts.createSetter(GraphKey.AMBIENT),
      icTextOnChange: scrubTexts.createSetter(GraphKey.IC),
      tip1TextOnChange: scrubTexts.createSetter(GraphKey.TIP1),
      tip2TextOnChange: scrubTexts.createSetter(GraphKey.TIP2),
      tip3TextOnChange: scrubTexts.createSetter(GraphKey.TIP3),
      tip4TextOnChange: scrubTexts.createSetter(GraphKey.TIP4),
      resetToDefault: scrubTexts.reset,
    }),
    [scrubTexts],
  );
  return scrubTexts;
}

interface ScrubTextProps {
  scrubTexts: ScrubTexts;
  sensor: GraphKey;
  /** Text while no finger is on the graph. */
  live: string;
}

/**
 * Shows a sensor's text. Use this component inside a text view. It returns only a string, so that only the digits are
 * rendered again while a finger moves over the graph.
 */
export const ScrubText = ({ scrubTexts, sensor, live }: ScrubTextProps): string =>
  useSyncExternalStore(scrubTexts.subscribe, () => scrubTexts.get(sensor)) ?? live;
