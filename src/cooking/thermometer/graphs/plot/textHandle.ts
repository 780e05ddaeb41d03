import type { GraphTextHandle, GraphTextRef } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

/** Shown instead of a temperature that wasn't measured. */
export const NO_READING = '---';

const operations: Partial<Record<GraphKey, Exclude<keyof GraphTextHandle, 'resetToDefault'>>> = {
  [GraphKey.TIME]: 'timeTextOnChange',
  [GraphKey.INTERNAL]: 'internalTextOnChange',
  [GraphKey.AMBIENT]: 'ambientTextOnChange',
  [GraphKey.IC]: 'icTextOnChange',
  [GraphKey.TIP1]: 'tip1TextOnChange',
  [GraphKey.TIP2]: 'tip2TextOnChange',
  [GraphKey.TIP3]: 'tip3TextOnChange',
  [GraphKey.TIP4]: 'tip4TextOnChange',
};

/** Changes a text of the view beside a graph. That view may lack some of the texts. */
export function updateHandleText(forwardRef: GraphTextRef | undefined, key: GraphKey, text: string): void {
  const operation = operations[key];
  if (operation) forwardRef?.current?.[operation]?.(text);
}
