/*
 * Checks which parts of the state survive a restart of the app. Each test starts a store with a
 * persistor, dispatches actions that change both lasting and passing fields, and flushes. It then
 * starts a second store on the same browser storage and compares the two states. The expected
 * result is written as a base state with the few fields that differ, so a field that is kept or
 * lost by mistake shows up.
 */
import { afterEach, expect, test } from 'vitest';
import { createPersistor } from '@/app/store/persistence';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import { actions as ambientSettings } from '@/state/ambientSettings/slice';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { calculatorActionCreators as calculator } from '@/state/calculator/actions';
import { actions as cookControl } from '@/state/cookControl/slice';
import { globalErrorActionCreators as globalError } from '@/state/globalError/actions';
import { globalPopupModalActionCreators as popup } from '@/state/globalPopupModal/actions';
import { historyActionCreators as history } from '@/state/history/actions';
import { recipesHomeActionCreators as recipesHome } from '@/state/recipesHome/actions';
import { searchActionCreators as search } from '@/state/search/actions';
import { slices } from '@/state/slices';
import { tooltipActionCreators as tooltip } from '@/state/tooltip/actions';
import { startTestStore } from '@/testing/testStore';

/**
 * Stands for one start of the app. A second call creates a new store that has only the storage in
 * common with the first.
 */
function start() {
  const app = startTestStore({ state: { Tooltip: {} } });
  const persistor = createPersistor(app.store, slices);
  persistor.persist();
  return { ...app, persistor };
}

// Clears the storage only after a test, since the second start within a test must find what the
// first one wrote.
afterEach(() => browserStorage.clear());

test('a restart restores what the user has chosen, but not what was on screen', () => {
  const first = start();
  // Taken before any action, this is what a slice looks like when nothing of it was restored.
  const fresh = first.getState();
  const cook = { deviceId: 'oven', cookingMethod: 'METHOD_BAKE', settings: { keep_warm: true } };
  const alert = { deviceId: 'hub', data: { system_alert: 1 } };
  for (const action of [
    ambientSettings.updateAmbientSettings({ deviceId: 'hub', ambientTemperature: 'Show' }),
    calculator.addCalculatorSearchHistory({ deviceCategoryId: '3', text: 'beef' }),
    calculator.setDoNotShowAgain('indirectHeat'),
    calculator.getCalculatorDataSuccess(),
    cookControl.setCookingSettings(cook),
    cookControl.addRecentCookingFunction({ deviceId: 'oven', cookingFunction: 'METHOD_BAKE' }),
    cookControl.addRecentPreset({ deviceId: 'oven', path: 'root|bread' }),
    cookControl.addRecentToastPreset({ deviceId: 'oven', path: 'root|toast' }),
    cookControl.setDontShowKeepWarmWarning(true),
    globalError.pushSystemAlert(alert),
    popup.incrementCounter('ignoreRegisterProbeModal'),
    popup.setGlobalModal('registerProbe'),
    popup.setBatteryOptimizationOpened(),
    tooltip.incrementCounter('cookControlThermometerCooks'),
    tooltip.setId('cookAgain'),
  ]) {
    first.dispatch(action);
  }
  // Writes the outstanding changes now. Otherwise the second start could read the storage before
  // they arrive.
  first.persistor.flush();
  const before = first.getState();

  const after = start().getState();

  expect(after.AmbientSettings).toEqual(before.AmbientSettings);
  // `loadingData` isn't among the stored fields, so it returns to its initial value, true,
  // although the data had been loaded before the restart.
  expect(after.Calculator).toEqual({ ...before.Calculator, loadingData: true });
  // The choice not to show the warning holds only until the restart, while the settings and the
  // recent lists are stored.
  expect(after.CookControl).toEqual({ ...before.CookControl, dontShowKeepWarmWarning: false });
  // This slice stores nothing, so the alert is gone.
  expect(after.GlobalError).toEqual(fresh.GlobalError);
  // The open popup is forgotten, but the counters and the time of the battery prompt stay.
  expect(after.GlobalPopupModal).toEqual({ ...before.GlobalPopupModal, currentModal: null });
  expect(after.Tooltip).toEqual({ ...before.Tooltip, currentTooltipId: null });
  // The comparisons with `before` would also succeed if the actions had changed nothing. This line
  // and the next prove that there was something to restore.
  expect(after.GlobalPopupModal.counters.ignoreRegisterProbeModal).toBe(1);
  expect(after.CookControl.recentPresets).toEqual({ oven: ['root|bread'] });
});

test('a restart restores appliances, searches and suggestions, but no requests or scans', () => {
  const first = start();
  const fresh = first.getState();
  // The list mixes stored fields, such as the known appliances, with passing ones, such as a scan,
  // a pending reconnection and failed requests.
  for (const action of [
    bluetooth.setBtState({ btState: 'on', isScanDevice: true }),
    bluetooth.addPeripheral({ id: 'aa' }),
    bluetooth.mapPeripheralToDevice({ peripheralId: 'aa', deviceId: 'hub' }),
    bluetooth.updateDevice({ deviceId: 'hub', device: { device_id: 'hub' }, force: true }),
    bluetooth.startReconnectId('hub'),
    bluetooth.connectFailed({ code: 'unavailable', message: 'Unavailable' }),
    history.getCookAgainSuccess({ modelNumber: 'TV11', data: [] }),
    history.deleteHistoryFailed('Gone'),
    recipesHome.setCurrentDeviceCategoryId('3'),
    recipesHome.getDataSuccess([{ component: 'carousel' }]),
    search.addSearchHistory('rice'),
    search.setSearchText('beef'),
  ]) {
    first.dispatch(action);
  }
  first.persistor.flush();

  const after = start().getState();

  // Built on the fresh state, so the scan, the found peripheral, the reconnection and the
  // connection error must all be gone. The link from peripheral "aa" to the appliance "hub" stays.
  expect(after.Bluetooth).toEqual({
    ...fresh.Bluetooth,
    btState: 'on',
    peripheralToDeviceMap: { aa: 'hub' },
    uniqueDevices: { hub: { device_id: 'hub' } },
  });
  // The suggestions for cooking again are stored by model number, but the failed deletion isn't.
  expect(after.History).toEqual({ ...fresh.History, cookAgainResult: { TV11: [] } });
  expect(after.RecipesHome).toEqual({ ...fresh.RecipesHome, currentDeviceCategoryId: '3' });
  // The term in the history returns, while the text in the search field, "beef", doesn't.
  expect(after.Search).toEqual({ ...fresh.Search, histories: ['rice'] });
});
