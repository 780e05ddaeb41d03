import { useAppSelector } from '@/state/access/hooks';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { useForegroundStep } from '../shared/useForegroundStep';

/**
 * Returns the ids of the open recipe, of its cook and of its oven, and the index of the current step. Missing ids are
 * empty.
 */
export function useOvenStep() {
  const step = useForegroundStep();
  return {
    ...step,
    /** Also the id of the oven's cook. */
    guidedId: useAppSelector((state) => guidedIdSelector(state, step)),
    deviceId: useAppSelector((state) => currentDeviceIdSelector(state, step)),
  };
}
