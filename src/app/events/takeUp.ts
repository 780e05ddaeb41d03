import { useEffect } from 'react';
import { provideRecipeModel } from '@/devices/bluetooth/scanGate';
import { type AppStore, getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { firstRecipeDeviceTypeSelector, foregroundRecipeIdSelector } from '@/state/guidedCooking/selectors';
import { historyActionCreators } from '@/state/history/actions';
import { actions as shoppingActions } from '@/state/shopping/slice';
import { cleanInvalidNotifications } from './useNotification';
import { watchState } from './watchState';

/** Goes on with all that somebody has left under way here. */
function takeUp({ dispatch, getState }: AppStore): void {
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

/** Takes it up when everything that was stored is back, and again whenever somebody signs in. Answers how to stop. */
export function watchSignIns(store: AppStore): () => void {
  provideRecipeModel((state) =>
    firstRecipeDeviceTypeSelector(state, { recipeId: foregroundRecipeIdSelector(state) }),
  );
  takeUp(store);
  return watchState(
    store,
    ({ Auth }) => Auth.signInState?.data,
    (user) => user && takeUp(store),
  );
}

export function useTakeUp(): void {
  useEffect(() => watchSignIns(getStore()), []);
}
