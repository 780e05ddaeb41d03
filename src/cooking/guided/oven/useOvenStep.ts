import { useAppSelector } from '@/state/access/hooks';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { useForegroundStep } from '../shared/useForegroundStep';

/** The recipe on the screen, the step at which it is, its cook and its oven; an id that there isn't is empty. */
export function useOvenStep() {
  const step = useForegroundStep();
  return {
    ...step,
    /** Also the id of the oven's cook. */
    guidedId: useAppSelector((state) => guidedIdSelector(state, step)),
    deviceId: useAppSelector((state) => currentDeviceIdSelector(state, step)),
  };
}
