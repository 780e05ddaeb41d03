import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { createAlertRules } from '@/cooking/thermometer/manual/cookingParams';
import { deviceActionCreators } from '@/state/device/actions';
import type { Home } from './homeSimulation';

interface Cook {
  targetTemp: number;
  removeTemp?: number;
  restTime: number;
  sessionId?: string;
  place?: 'grill' | 'counter';
  category?: number;
  /** Index of the hub's probe that is in the food. */
  probeIndex?: number;
}

/** Starts to cook a steak with a probe of the first hub, like the app's page for manual cooks. */
export function startManualCook(
  { hubs: [hub], dispatch }: Home,
  {
    sessionId = 'steak',
    place = 'grill',
    category = COOKING_CATEGORY.MANUAL,
    targetTemp,
    removeTemp = targetTemp,
    restTime,
    probeIndex = 0,
  }: Cook,
) {
  const probe = hub?.probes[probeIndex];
  if (!hub || !probe) throw new Error('There is no probe');
  probe.move({ food: 'steak', place });
  const rules = createAlertRules({ targetTemp, removeTemp, restTime, hasFlipNotification: false }, undefined);
  const data = { probe_address: probe.address, cooking_category: category, target_temp: targetTemp };
  dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId, data: { ...data, ...rules } }));
  return { hub, probe };
}
