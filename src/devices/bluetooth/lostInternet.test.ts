/*
 * Plays a cook with a 60-second timer in a test home and checks which notifications the phone
 * displays itself when the hub loses its internet around the last alert. Each row gives the moment
 * of the loss relative to the end of the timer, what is lost, and the expected IDs. The list is
 * empty where the hub still had the internet when the timer ended.
 */
import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { deviceActionCreators } from '@/state/device/actions';
import { type Home, openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const loseHub = ({ hubs }: Home) => hubs[0]?.place({ hasInternet: false });

/** A phone finds that out later. */
function loseKitchen(home: Home) {
  loseHub(home);
  home.line.isUp = false;
  for (const line of home.lines) line.state = 'dead';
  // With the loss 5 seconds early, the phone's network goes about 85 seconds into the cook, well
  // before the test ends at about 175.
  setTimeout(home.loseNetwork, 30_000);
}

test.each([
  ['has the internet', 0, () => {}, []],
  ['has lost the internet before', -5, loseHub, ['done']],
  ['loses the internet after it', 5, loseHub, []],
  ['has lost the internet together with the phone', -5, loseKitchen, ['done']],
])('the last alert of a cook is told once when its hub’s Wi-Fi %s', async (_, afterSec, lose, told) => {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  await home.pass(5);
  await home.meetHubs();
  probe?.put({ food: 'steak', place: 'counter' });
  const done = { notification_id: 'done', notification_category: 11, timer: 60 };
  const data = { probe_address: probe?.address, cooking_category: 2, auto_cancel: true };
  home.dispatch(
    deviceActionCreators.startCookPromise({
      deviceId: hub?.id ?? '',
      data: { ...data, target_temp: 200, cooking_state_notifications: [done] },
    }),
  );
  const display = vi.spyOn(notifications, 'display');
  // The 60 seconds count from the moment the hub has a session, so the time it takes to start
  // doesn't shift the loss.
  while (!hub?.sessions.length) await home.pass(0.5);
  await home.pass(60 + afterSec);
  lose(home);
  await home.pass(120);
  expect(display.mock.calls.map(([{ id }]) => id)).toEqual(told);
});
