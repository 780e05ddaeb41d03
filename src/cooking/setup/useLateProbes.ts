import { useState } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { calculatorSetStateSelector } from '@/state/calculator/selectors';
import { useFinished } from '@/ui/shared/useFinished';
import type { SelectedDevice } from './connectivity/entries';
import { type Start, useLateStarts } from './useLateStarts';

interface Setup {
  /** What the page would cook now. */
  settings: unknown;
  /** Called for each of several probes that is heard by itself. */
  onBegun: () => void;
}

/** `useLateStarts` for `calculatorSetThermometers`, which says of all its probes together whether any has begun. Gives what that takes. */
export function useLateProbes({ settings, onBegun }: Setup) {
  const { loading: isStarting = false, data: isStarted, error } = useAppSelector(calculatorSetStateSelector);
  const [starts, setStarts] = useState<readonly Start<SelectedDevice>[]>([]);
  const attempts = useLateStarts({
    foods: starts.map(({ food }) => food),
    describe: (probe) => [probe, settings],
    isStarting,
    onBegun,
  });
  useFinished(isStarting, () => {
    if (isStarted && !error) setStarts([]);
    else attempts.fail(starts);
  });
  return (probes: readonly SelectedDevice[]) => {
    const begun = attempts.begin(probes, probes);
    setStarts(begun);
    return begun.map(({ food: { deviceId, subDeviceId = '' }, sessionId, insteadOf }) => ({
      deviceId,
      subDeviceId,
      sessionId,
      insteadOf,
    }));
  };
}
