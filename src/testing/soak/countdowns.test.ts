import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { createCountdownVerdict, findRecipe } from './countdowns';
import { openHome } from './home';
import { inviteReader } from './reader';
import { keepReminders } from './reminders';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test.each([
  ['minutes before the beans are done', 8, 'cooking', true],
  ['over a stew under pressure, which the phone can’t hear', 5, 'releasePressure', false],
])('the soak notices a timer that rings %s, and none at its end', async (_, index, stage, isOnWifi) => {
  const home = await openHome(() => 0.5);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  const reminders = keepReminders();
  const countdowns = createCountdownVerdict(home);
  const recipeId = 'beef-stew';
  const reader = inviteReader(home, recipeId, pot);
  const found: string[] = [];
  async function passUntil(isThere: () => boolean) {
    while (!isThere()) {
      await home.pass(1);
      countdowns.watch();
      found.push(...reminders.ring().flatMap(countdowns.judgeRing));
    }
  }
  await reader.open();
  await reader.act();
  home.dispatch(guidedCookingActions.setInitialIndex({ recipeId, index }));
  while (['standby', 'pending'].includes(pot.state)) await reader.act();
  await passUntil(() => pot.state === stage);
  const start = Date.now();
  await passUntil(() => Date.now() - start > 20_000);
  expect(found).toEqual([]);

  pot.place({ isOnWifi });
  const { guidedId: groupId = '', timer } = findRecipe(home.getState(), pot) ?? {};
  const reminder = { id: timer?.timerId ?? '', title: '', body: '', channelId: '', data: { groupId } };
  const { time } = reminders.find(reminder.id) ?? {};
  expect(countdowns.judgeReminders(reminders)).toEqual([]);
  await notifications.schedule(reminder, Date.now() + 30_000);
  expect(countdowns.judgeReminders(reminders)).toHaveLength(1);
  await notifications.schedule(reminder, Date.now());
  // As the app does when the appliance goes on.
  await notifications.cancel(reminder.id);
  await passUntil(() => Date.now() - start > 40_000);
  expect(found).toEqual([`The phone rings for ${pot.id}, which is in the state "${stage}"`]);
  if (time) await notifications.schedule(reminder, time);
  await passUntil(() => ['standby', 'done', 'keepWarm'].includes(pot.state));
  expect(found).toHaveLength(1);
});
