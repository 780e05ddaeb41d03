/*
 * Checks that ending a guest's cook draws a complaint only once the phone has known of it for
 * longer than a command may be on its way.
 */
import { expect, test, vi } from 'vitest';
import { operations } from '../../../simulator/appliances/cooker/programs';
import { createDice } from './dice';
import { inviteGuest } from './guest';
import { openHome } from './home';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test.each([
  ['has only just heard of', 2, 0],
  ['has known for a while', 30, 1],
])('the soak counts on the phone to leave alone a guest’s cook that it %s', async (_, knownSec, count) => {
  const home = await openHome(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no cooker');
  // Takes over the cooker.
  const guest = inviteGuest(home, { ...createDice(1), happens: () => false, pick: () => cooker as never });
  // Offline during the takeover, the phone can't hear of the new cook before `comeBack`.
  const comeBack = home.loseNetwork();
  guest.act();
  await home.pass(60);
  comeBack();
  const isKnown = () => String(cooker.cook.session_id) in home.getState().Process.uniqueProcesses;
  while (!isKnown()) await home.pass(1);
  // The first `watch` sets `knownAt` after one second, so 2 makes the cook known for 1 s and 30
  // for 29 s, on either side of the 15 s limit.
  for (let second = 0; second < knownSec; second += 1) {
    await home.pass(1);
    guest.watch();
  }
  // Outside `guest.act()`, the guarded `take` counts this as somebody else's command.
  cooker.take('set_operation', { action: operations.cancel }, () => undefined);
  expect(guest.takeComplaints()).toHaveLength(count);
});
