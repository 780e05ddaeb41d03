import { useEffect } from 'react';
import { provideRecipeModel } from '@/devices/bluetooth/scanGate';
import { type AppStore, getStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { authActionCreators } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { firstRecipeDeviceTypeSelector, foregroundRecipeIdSelector } from '@/state/guidedCooking/selectors';
import { historyActionCreators } from '@/state/history/actions';
import { actions as shoppingActions } from '@/state/shopping/slice';
import { cleanInvalidNotifications } from './useNotification';

/** Resumes what the user had in progress on this phone, such as recipes, connections and unsent changes. */
function resumeSession({ dispatch, getState }: AppStore): void {
  dispatch(guidedCookingActions.initGuidedCooking());
  dispatch(guidedCookingActions.fetchData());
  dispatch(guidedCookingActions.processGuidedCookingData());
  dispatch(guidedCookingActions.checkAllConditions());
  dispatch(bluetoothActionCreators.reconnectBtForAll());
  dispatch(bluetoothActionCreators.returnToOldNetworks());
  dispatch(historyActionCreators.postUnsentHistory());
  dispatch(shoppingActions.sendChanges());
  if (userIdSelector(getState())) dispatch(authActionCreators.getUserSettings());
  cleanInvalidNotifications();
}

/**
 * Resumes everything once the stored state has been restored, and after each sign-in. Returns a function that stops
 * watching.
 */
export function watchSignIns(store: AppStore): () => void {
  provideRecipeModel((state) =>
    firstRecipeDeviceTypeSelector(state, { recipeId: foregroundRecipeIdSelector(state) }),
  );
  resumeSession(store);
  return watchState(
    store,
    ({ Auth }) => Auth.signInState?.data,
    (user) => user && resumeSession(store),
  );
}

export function useResumeSession(): void {
  useEffect(() => watchSignIns(getStore()), []);
}
