import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isCookEndingSelector } from '@/state/process/selectors';

/** Returns a function that ends an oven's cook, and whether this phone is already ending the cook. */
export function useEndOvenCook(cook: { deviceId: string; sessionId: string }) {
  const { endCook } = useSliceActions('Process');
  const isEnding = useAppSelector((state) => isCookEndingSelector(state, cook));
  return { isEnding, endCook: () => endCook(cook) };
}
