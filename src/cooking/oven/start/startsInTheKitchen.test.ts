import { expect, test, vi } from 'vitest';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { MQTTCommandResponseStatus } from '@/base/errors';
import { getDefaultCookSettings } from '@/cooking/oven/settings/cookDefaults';
import { getToafCookingPayload } from '@/cooking/oven/settings/cookPayload';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../../simulator/appliances/oven/oven';
import { HUB, OVEN } from '../../../../simulator/services/appliances';

const cookSettings = {
  cooking_methods: [
    { cooking_method: CookingMethod.Bake, transition_temp: 125 },
    { cooking_method: CookingMethod.AirFry },
  ],
};

test('the oven refuses a cook with a disconnected probe and accepts it when the probe is back', async () => {
  const home = await startAppWithAppliances({ owned: [HUB, OVEN], families: [cookCommandSaga] });
  const oven = home.cloud.kitchen.find(OVEN) as Oven;
  const hub = home.cloud.kitchen.find(HUB) as Hub;
  const address = hub.probes[0]?.address ?? '';
  const settings = getDefaultCookSettings({ cookSettings, tempUnit: 0 });
  const data = {
    ...getToafCookingPayload({ payload: { ...settings, type: 'MANUAL' }, probeAddress: address }),
  };
  const start = () => home.dispatch(actions.startCookPromise({ deviceId: OVEN, data }));
  await expect(start()).rejects.toMatchObject({
    code: MQTTCommandResponseStatus.ERR_FAILED_EXECUTION,
  });
  home.dispatch(actions.startScanProbes({ deviceId: OVEN, duration: 7200 }));
  await vi.waitUntil(() => home.record(OVEN)?.scanned_probes?.length === 0);
  hub.handle({ probe: address, place: 'mini oven', food: 'chicken' });
  home.cloud.kitchen.pass(1);
  await vi.waitUntil(() => home.record(OVEN)?.scanned_probes?.includes(address));
  await start();
  expect(oven.cook?.run.settings).toMatchObject(data);
});
