import { useState } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { presetStartStateSelector } from '@/state/calculator/selectors';
import { useFinished } from '@/ui/shared/useFinished';
import type { SelectedDevice } from './connectivity/entries';
import { type StartAttempt, useLateStarts } from './useLateStarts';

interface Setup {
  /** Settings that the page would start now. */
  settings: unknown;
  /** Called when a probe's cook has started late. Several probes may be reported in separate calls. */
  onLateStart: () => void;
}

/**
 * Handles late starts like `useLateStarts`, for cooks that the action `calculatorSetThermometers` starts. That action
 * only reports whether any of its probes has started. Returns a function that creates the action's list of probes.
 */
export function useLateProbeStarts({ settings, onLateStart }: Setup) {
  const { loading: isStarting = false, data: isStarted, error } = useAppSelector(presetStartStateSelector);
  const [starts, setStarts] = useState<readonly StartAttempt<SelectedDevice>[]>([]);
  const attempts = useLateStarts({
    foods: starts.map(({ food }) => food),
    describe: (probe) => [probe, settings],
    isStarting,
    onLateStart,
  });
  useFinished(isStarting, () => {
    if (isStarted && !error) setStarts([]);
    else attempts.fail(starts);
  });
  return (probes: readonly SelectedDevice[]) => {
    const newStarts = attempts.begin(probes, probes);
    setStarts(newStarts);
    return newStarts.map(({ food: { deviceId, subDeviceId = '' }, sessionId, insteadOf }) => ({
      deviceId,
      subDeviceId,
      sessionId,
      insteadOf,
    }));
  };
}
