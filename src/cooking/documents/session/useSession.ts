/*
 * Bundles the session's state with functions to start and end it, all backed by the same store
 * slice.
 */
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectIsSessionActive, selectSession, selectSessionStatus } from '@/state/guidedCookingV2/selectors';

export function useSession() {
  const { startSession, endSession } = useSliceActions('GuidedCookingV2');
  return {
    session: useAppSelector(selectSession),
    sessionStatus: useAppSelector(selectSessionStatus),
    isSessionActive: useAppSelector(selectIsSessionActive),
    startSession: (recipe: object, deviceId?: string) => startSession({ recipe, deviceId }),
    // Takes no arguments, so a press event isn't passed on to the action.
    endSession: () => endSession(),
  };
}
