/*
 * Runs a player with fixed dice through a simulated home and expects no complaints after a recipe
 * is left just before a sudden restart, or after the oven loses its power. Each test first acts
 * until the store or the oven reaches a wanted state, then disturbs it and plays on. Complaints
 * gather inside the player meanwhile, so they are read at the end.
 */
import { expect, test, vi } from 'vitest';
import { provideWriting } from '@/state/access/storeAtOnce';
import { selectActiveTimer, selectSession, selectTimers } from '@/state/guidedCookingV2/selectors';
import { openHome } from './home';
import { invitePlayer } from './player';
import { keepReminders } from './reminders';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** Somebody who cooks the first recipe, until the phone goes out in the moment in which it is left. */
async function play() {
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
  // The condition is checked before each act, so nothing more is done once it holds. After 300
  // tries the expectation fails the test.
  async function actUntil(isReached: () => boolean) {
    for (let tries = 0; tries < 300 && !isReached(); tries += 1) {
      player.act();
      await home.pass(1);
    }
    expect(isReached()).toBe(true);
  }
  async function leaveAndGoOut(awaySec: number) {
    await home.pass(5);
    // With this chance in the set, the next act leaves the recipe and returns before it presses
    // anything. It is taken out again so that later acts don't leave too.
    happening.add(0.002);
    player.act();
    happening.delete(0.002);
    await home.restart(awaySec, { isSudden: true });
  }
  return { home, player, actUntil, leaveAndGoOut };
}

test('nobody waits for the timer of a recipe that was left, also when the phone goes out before it has stored that', async () => {
  const { home, player, actUntil, leaveAndGoOut } = await play();
  await actUntil(() => !!selectActiveTimer(home.getState()));
  // Ending its cook would store it at once.
  provideWriting(() => undefined);
  await leaveAndGoOut(1600);
  await actUntil(() =>
    Object.values(selectTimers(home.getState())).some(({ status }) => status === 'finished'),
  );
  // The loop ends as soon as the timer has finished, and the player judges timers at the start of
  // an act, so it needs one more.
  player.act();
  expect(player.takeComplaints()).toEqual([]);
});

test('a recipe that was left as the phone went out moves on with the cook that it had begun', async () => {
  const { home, player, actUntil, leaveAndGoOut } = await play();
  const step = () => selectSession(home.getState())?.currentStepNumber ?? 0;
  await actUntil(() => home.ovens.at(-1)?.cook?.stage === 'preheat');
  const before = step();
  // Slow while the recipe is left and the phone is out, so that the cook gets less far meanwhile.
  home.cloud.kitchen.speed = 1;
  await leaveAndGoOut(5);
  home.cloud.kitchen.speed = 20;
  await actUntil(() => step() > before);
  player.act();
  expect(player.takeComplaints()).toEqual([]);
});

test('a step that is offered again once nobody looks any more is cooked, and moves the recipe on', async () => {
  const { home, player, actUntil } = await play();
  const [oven] = home.ovens.slice(-1);
  await actUntil(() => oven?.cook?.stage === 'cooking');
  player.act();
  oven?.cutPower(5);
  await home.pass(30);
  // An empty list means that the recipe came to its end and nothing was complained of on the way.
  expect(await player.finish()).toEqual([]);
});
