import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { processActionCreators } from '@/state/process/actions';
import { cookByHand } from '@/testing/soak/cookByHand';
import { type Home, openHome } from '@/testing/soak/home';
import { changePhone } from '@/testing/soak/phoneInProcess';
import { keepReminders } from '@/testing/soak/reminders';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each([
  ['pocket', 'steak'],
  ['hand', 'steak'],
  ['pocket', 'recipe'],
  ['hand', 'recipe'],
])(
  'a phone in the %s reminds of a %s that its hub has lost with the power, until somebody has read that',
  async (place, what) => {
    const reminders = keepReminders();
    const home = await openHome(() => 0.5);
    await home.pass(5);
    const isRecipe = what === 'recipe';
    const category = isRecipe ? COOKING_CATEGORY.GUIDED_COOKING : COOKING_CATEGORY.MANUAL;
    const { hub } = cookByHand(home, { targetTemp: 130, removeTemp: 125, restTime: 5, category });
    await home.pass(100);
    if (isRecipe) {
      const process = { recipeId: 'roast', inSession: true, terminateOnFailure: true };
      home.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'steak', process }));
    }
    const isHidden = place === 'pocket';
    if (isHidden) changePhone('appState', { state: 'background' });
    hub.cutPower(8);
    await home.pass(60);
    expect(home.getState().Process.uniqueProcesses.steak?.inSession).not.toBe(true);
    // Nobody else would call them to the food.
    expect(reminders.listOpen().includes('steak')).toBe(isHidden);
    changePhone('appState', { state: 'active' });
    await home.pass(5);
    expect(reminders.listOpen()).toEqual([]);
    if (isRecipe) return;
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual([
      expect.stringContaining('cook_interrupted'),
    ]);
  },
);

const loseWifi = ({ hubs: [hub] }: Home) => {
  hub?.place({ isOnWifi: false });
  return () => hub?.place({ isOnWifi: true });
};
test.each([
  ['the hub has lost its Wi-Fi for a while', loseWifi, false],
  ['the phone has lost its network for a while', ({ loseNetwork }: Home) => loseNetwork(), false],
  ['the app was closed and started again meanwhile', loseWifi, true],
])('the phone leaves a steak to the cloud again when %s', async (_, lose, isClosed) => {
  const reminders = keepReminders();
  const home = await openHome(() => 0.5, { only: 'TV12-4D-HUB' });
  await home.pass(5);
  cookByHand(home, { targetTemp: 130, restTime: 0 });
  await home.pass(60);
  const comeBack = lose(home);
  await home.pass(60);
  expect(reminders.listOpen()).toContain('steak');
  if (isClosed) await home.restart(30);
  comeBack();
  await home.pass(30);
  expect(reminders.listOpen()).toEqual([]);
});
