import { systemLog } from '@/base/log';
import { graphqlClient } from '@/cloud/graphql/client';
import { getStore } from '@/state/access/store';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import { calculatorNodesByPathSelector } from '@/state/calculator/selectors';
import {
  deviceBackendCategoryIdSelector,
  deviceManifestVersionSelector,
  modelNumberSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { lastApplianceCategory } from './lastApplianceCategory';
import { getLatestCooksQuery } from './useQuickPicks';

/** Loads the last used presets in advance, so that they open at once. */
export async function preloadPresets(): Promise<void> {
  const { dispatch, getState } = getStore();
  const state = getState();
  const deviceCategoryId = lastApplianceCategory.get();
  const deviceId = Object.keys(uniqueDevicesSelector(state)).find(
    (id) => deviceBackendCategoryIdSelector(state, { deviceId: id }) === deviceCategoryId,
  );
  if (!deviceCategoryId || !deviceId || calculatorNodesByPathSelector(state)[deviceCategoryId]?.root) return;
  const firmwareVersion = deviceManifestVersionSelector(state, { deviceId });
  dispatch(actions.getCalculatorData({ deviceCategoryId, firmwareVersion, byPath: true }));
  try {
    await graphqlClient.query(getLatestCooksQuery(modelNumberSelector(state, { deviceId })));
  } catch (error) {
    systemLog.error('The latest cooks did not load:', error);
  }
}
