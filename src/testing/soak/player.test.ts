import { expect, test, vi } from 'vitest';
import { selectActiveTimer, selectTimers } from '@/state/guidedCookingV2/selectors';
import { openHome } from './home';
import { invitePlayer } from './player';
import { keepReminders } from './reminders';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test('nobody waits for the timer of a recipe that was left, also when the phone goes out before it has stored that', async () => {
  const home = await openHome(() => 0.5);
  home.cloud.kitchen.speed = 20;
  /** By how likely they are: somebody leaves the recipe, presses its button, or helps at the appliance. */
  const happening = new Set([0.5, 0.3]);
  const player = invitePlayer(
    home,
    {
      random: () => 0,
      happens: (chance) => happening.has(chance),
      between: (from) => from,
      pick: (items) => items[0] as (typeof items)[number],
    },
    keepReminders(),
  );
  async function actUntil(isReached: () => boolean) {
    for (let tries = 0; tries < 300 && !isReached(); tries += 1) {
      player.act();
      await home.pass(1);
    }
    expect(isReached()).toBe(true);
  }
  await actUntil(() => !!selectActiveTimer(home.getState()));
  await home.pass(5);
  happening.add(0.002);
  player.act();
  happening.delete(0.002);
  await home.restart(1600, { isSudden: true });
  await actUntil(() =>
    Object.values(selectTimers(home.getState())).some(({ status }) => status === 'finished'),
  );
  player.act();
  expect(player.takeComplaints()).toEqual([]);
});
