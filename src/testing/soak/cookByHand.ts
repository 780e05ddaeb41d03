import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { makeRules } from '@/cooking/thermometer/manual/cookingParams';
import { deviceActionCreators } from '@/state/device/actions';
import type { Home } from './home';

interface Cook {
  targetTemp: number;
  removeTemp?: number;
  restTime: number;
  sessionId?: string;
  place?: 'grill' | 'counter';
  category?: number;
  /** Which of the hub's probes measures it. */
  probeIndex?: number;
}

/** Begins a steak with a probe of a home's first hub, as by the app's own page. */
export function cookByHand(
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
  probe.put({ food: 'steak', place });
  const rules = makeRules({ targetTemp, removeTemp, restTime, hasFlipNotification: false }, undefined);
  const data = { probe_address: probe.address, cooking_category: category, target_temp: targetTemp };
  dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId, data: { ...data, ...rules } }));
  return { hub, probe };
}
