/*
 * Checks when the other user's watch on commands complains that a guest's cook was ended. The
 * guest takes over a cooker while the phone is offline, the phone learns of the cook after
 * reconnecting, and a cancel sent outside the guest's own turn then counts as the app's.
 */
import { expect, test, vi } from 'vitest';
import { operationCodes } from '../../../simulator/appliances/cooker/programs';
import { createDice } from './dice';
import { startHomeSimulation } from './homeSimulation';
import { createOtherUser } from './otherUser';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test.each([
  ['has only just learned of', 2, 0],
  ['has known for a while', 30, 1],
])('whether the app must not end a guest’s cook that it %s', async (_, knownSec, count) => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no cooker');
  // With these choices the guest takes over the cooker.
  const guest = createOtherUser(home, {
    ...createDice(1),
    happens: () => false,
    pick: () => cooker as never,
  });
  const reconnect = home.loseNetwork();
  guest.act();
  await home.pass(60);
  reconnect();
  const isKnown = () => String(cooker.cook.session_id) in home.getState().Process.uniqueProcesses;
  while (!isKnown()) await home.pass(1);
  // The first pass sets knownAt after one second, so the cancel comes 1 s or 29 s later, on either
  // side of the 15 s allowed for late commands.
  for (let second = 0; second < knownSec; second += 1) {
    await home.pass(1);
    guest.watch();
  }
  cooker.take('set_operation', { action: operationCodes.cancel }, () => undefined);
  expect(guest.takeComplaints()).toHaveLength(count);
});
