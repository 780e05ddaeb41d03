import { storage } from '@/platform/keyValue';
import { getStore } from '@/state/access/store';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import { calculatorNodesByPathSelector } from '@/state/calculator/selectors';
import {
  deviceBackendCategoryIdSelector,
  deviceManifestVersionSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';

/** The category of the appliance whose presets were opened last. */
const CATEGORY_KEY = 'presets.lastCategory';

export const rememberCategory = (deviceCategoryId: string) => storage.set(CATEGORY_KEY, deviceCategoryId);

/** Loads the presets that somebody uses before they are opened, so that they open at once. */
export function preloadPresets(): void {
  const { dispatch, getState } = getStore();
  const state = getState();
  const deviceCategoryId = storage.getString(CATEGORY_KEY);
  const deviceId = Object.keys(uniqueDevicesSelector(state)).find(
    (id) => deviceBackendCategoryIdSelector(state, { deviceId: id }) === deviceCategoryId,
  );
  if (!deviceCategoryId || !deviceId || calculatorNodesByPathSelector(state)[deviceCategoryId]?.root) return;
  const firmwareVersion = deviceManifestVersionSelector(state, { deviceId });
  dispatch(actions.getCalculatorData({ deviceCategoryId, firmwareVersion, byPath: true }));
}
