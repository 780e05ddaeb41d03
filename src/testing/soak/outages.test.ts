/*
 * Checks when the outage verdict expects news of a cook lost to a power cut. A recipe is followed
 * until the oven has a cook, which is started before the power fails, and the device updates
 * recorded since then are replayed to the verdict.
 */
import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { openHome } from './home';
import { createOutageVerdict } from './outages';
import { inviteReader } from './reader';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test.each([
  ['has heard of it', true, 0, 1],
  ['was away since before it began', false, 0, 0],
  ['was away for some minutes', true, 300, 1],
  ['was away until the food would have been done', true, 3600, 0],
])('the soak expects news of a lost cook from a phone that %s', async (_, isOnWifi, awaySec, count) => {
  const home = await openHome(() => 0.5);
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  const outages = createOutageVerdict(home);
  const reader = inviteReader(home, 'chocolate-chip-cookies', oven);
  await reader.open();
  while (!oven.cook) {
    reader.goOn();
    await home.pass(2);
  }
  // Off Wi-Fi the oven can't tell the phone that it was started, so the verdict records no outage.
  oven.place({ isOnWifi });
  oven.handle({ press: 'start' });
  await home.pass(20);
  // Going offline before the cut delays the news by awaySec: 300 s still falls before the cook's
  // due time, 3600 s after it.
  const comeBack = awaySec > 0 ? home.loseNetwork() : undefined;
  await home.pass(2);
  home.actions.length = 0;
  oven.cutPower(10);
  oven.place({ isOnWifi: true });
  await home.pass(awaySec);
  comeBack?.();
  await home.pass(30);
  // Nothing else that the app has said comes to the judge's ears.
  home.actions.filter(deviceActionCreators.updateDevice.match).forEach(outages.hear);
  expect(outages.judge()).toHaveLength(count);
});
