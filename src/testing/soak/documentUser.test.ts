/*
 * Lets a simulated user follow a recipe on an oven, cuts off the phone or the oven at an awkward
 * moment, and expects the user to have nothing to complain of. The user's dice are fixed, so
 * chance plays no part in what the user does. Complaints gather while the user acts, and
 * `takeComplaints` or `finish` hands them over at the end.
 */
import { expect, test, vi } from 'vitest';
import { provideStateWriter } from '@/state/access/saveStateNow';
import { selectActiveTimer, selectSession, selectTimers } from '@/state/guidedCookingV2/selectors';
import { createDocumentUser } from './documentUser';
import { startHomeSimulation } from './homeSimulation';
import { recordReminders } from './reminders';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** Follows the first recipe. `leaveAndGoOut` leaves it and suddenly switches the phone off. */
async function play() {
  const home = await startHomeSimulation(() => 0.5);
  home.cloud.kitchen.speed = 20;
  /**
   * The actions that happen, by their probability: the user leaves the recipe, presses its button, or helps at the
   * appliance.
   */
  const happening = new Set([0.5, 0.3]);
  const player = createDocumentUser(
    home,
    {
      random: () => 0,
      happens: (chance) => happening.has(chance),
      between: (from) => from,
      // The first dish belongs to the home's last oven, so the tests below watch that oven.
      pick: (items) => items[0] as (typeof items)[number],
    },
    recordReminders(),
  );
  async function actUntil(isReached: () => boolean) {
    for (let attempts = 0; attempts < 300 && !isReached(); attempts += 1) {
      player.act();
      await home.pass(1);
    }
    expect(isReached()).toBe(true);
  }
  async function leaveAndGoOut(switchedOffSec: number) {
    await home.pass(5);
    // `act` decides about leaving before it presses anything, so this call only leaves. The chance
    // is then removed, or the user would leave again after returning.
    happening.add(0.002);
    player.act();
    happening.delete(0.002);
    await home.restart(switchedOffSec, { isSudden: true });
  }
  return { home, player, actUntil, leaveAndGoOut };
}

test('the timer of a closed recipe needs no alert, even if the phone went off before storing that', async () => {
  const { home, player, actUntil, leaveAndGoOut } = await play();
  await actUntil(() => !!selectActiveTimer(home.getState()));
  // Prevent the app from storing its state at once, as it does when a cook ends.
  provideStateWriter(() => undefined);
  await leaveAndGoOut(1600);
  await actUntil(() =>
    Object.values(selectTimers(home.getState())).some(({ status }) => status === 'finished'),
  );
  // The timer may finish during the last `pass`, after the user has looked, so one more action has
  // to check it.
  player.act();
  expect(player.takeComplaints()).toEqual([]);
});

test('a recipe left as the phone went off continues with the cook that it had started', async () => {
  const { home, player, actUntil, leaveAndGoOut } = await play();
  const step = () => selectSession(home.getState())?.currentStepNumber ?? 0;
  await actUntil(() => home.ovens.at(-1)?.cook?.stage === 'preheat');
  const before = step();
  // At speed 20, the 10 seconds until the phone is back would count as 200 for the oven, which
  // might end the preheating.
  home.cloud.kitchen.speed = 1;
  await leaveAndGoOut(5);
  home.cloud.kitchen.speed = 20;
  await actUntil(() => step() > before);
  player.act();
  expect(player.takeComplaints()).toEqual([]);
});

test('a step that is offered again after a power cut is cooked, and the recipe continues', async () => {
  const { home, player, actUntil } = await play();
  const [oven] = home.ovens.slice(-1);
  await actUntil(() => oven?.cook?.stage === 'cooking');
  // Lets the user check a step change that came with this stage, before the power cut can set the
  // recipe back.
  player.act();
  oven?.cutPower(5);
  await home.pass(30);
  expect(await player.finish()).toEqual([]);
});
