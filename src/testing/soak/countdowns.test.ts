/*
 * Checks the countdown check itself: it must stay silent while a recipe runs normally, complain
 * once about a reminder planted too early, and accept the real one at the end. A recipe is brought
 * to the wanted stage, then its own timer's reminder is rescheduled under the same id, so that the
 * check takes it for the app's.
 */
import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { createCountdownCheck, findRecipe } from './countdowns';
import { startHomeSimulation } from './homeSimulation';
import { createRecipeFollower } from './recipeFollower';
import { recordReminders } from './reminders';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

// The columns are the step to jump to, the cooker's state to wait for, and whether it stays on
// Wi-Fi.
test.each([
  ['minutes before the beans are done', 8, 'cooking', true],
  ['for a stew under pressure whose cooker is offline', 5, 'releasePressure', false],
])('the soak test reports a reminder %s, but not the one at the end', async (_, index, stage, isOnWifi) => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no pot');
  const reminders = recordReminders();
  const countdowns = createCountdownCheck(home);
  const recipeId = 'beef-stew';
  const reader = createRecipeFollower(home, recipeId, cooker);
  const found: string[] = [];
  async function passUntil(isReached: () => boolean) {
    while (!isReached()) {
      await home.pass(1);
      countdowns.watch();
      found.push(...reminders.takeFired().flatMap(countdowns.checkShownReminder));
    }
  }
  await reader.open();
  await reader.act();
  home.dispatch(guidedCookingActions.setInitialIndex({ recipeId, index }));
  while (['standby', 'pending'].includes(cooker.state)) await reader.act();
  await passUntil(() => cooker.state === stage);
  const start = Date.now();
  // More than the 15 s of connection after which the check trusts the cooker's state.
  await passUntil(() => Date.now() - start > 20_000);
  expect(found).toEqual([]);

  cooker.setConnectivity({ isOnWifi });
  const { guidedId: groupId = '', timer } = findRecipe(home.getState(), cooker) ?? {};
  const reminder = { id: timer?.timerId ?? '', title: '', body: '', channelId: '', data: { groupId } };
  const { time } = reminders.find(reminder.id) ?? {};
  expect(countdowns.checkReminders(reminders)).toEqual([]);
  await notifications.schedule(reminder, Date.now() + 30_000);
  // Due in 30 s, it counts as too early if over 45 s are left, or under pressure in any case.
  expect(countdowns.checkReminders(reminders)).toHaveLength(1);
  await notifications.schedule(reminder, Date.now());
  // Cancel the reminder, as the app does when the appliance continues.
  await notifications.cancel(reminder.id);
  await passUntil(() => Date.now() - start > 40_000);
  expect(found).toEqual([`The phone alerts the user to ${cooker.id}, which is in the state "${stage}"`]);
  // Puts back the reminder's original time, so that the end of the step can ring without adding a
  // complaint.
  if (time) await notifications.schedule(reminder, time);
  await passUntil(() => ['standby', 'done', 'keepWarm'].includes(cooker.state));
  expect(found).toHaveLength(1);
});
