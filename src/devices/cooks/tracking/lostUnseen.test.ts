import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { processActionCreators } from '@/state/process/actions';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { changePhone } from '@/testing/soak/phoneInProcess';
import { recordReminders } from '@/testing/soak/reminders';
import { startManualCook } from '@/testing/soak/startManualCook';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each([
  ['pocket', 'steak'],
  ['hand', 'steak'],
  ['pocket', 'recipe'],
  ['hand', 'recipe'],
])(
  'phone in the %s: if a %s is lost in a power failure, its reminders stay until the user opens the app',
  async (phoneLocation, cookKind) => {
    const reminders = recordReminders();
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(5);
    const isRecipe = cookKind === 'recipe';
    const category = isRecipe ? COOKING_CATEGORY.GUIDED_COOKING : COOKING_CATEGORY.MANUAL;
    const { hub } = startManualCook(home, { targetTemp: 130, removeTemp: 125, restTime: 5, category });
    await home.pass(100);
    if (isRecipe) {
      const process = { recipeId: 'roast', inSession: true, terminateOnFailure: true };
      home.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'steak', process }));
    }
    const isHidden = phoneLocation === 'pocket';
    if (isHidden) changePhone('appState', { state: 'background' });
    hub.cutPower(8);
    await home.pass(60);
    expect(home.getState().Process.uniqueProcesses.steak?.inSession).not.toBe(true);
    // Without these reminders, nothing would alert the user to the food.
    expect(reminders.listPending().includes('steak')).toBe(isHidden);
    changePhone('appState', { state: 'active' });
    await home.pass(5);
    expect(reminders.listPending()).toEqual([]);
    if (isRecipe) return;
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual([
      expect.stringContaining('cook_interrupted'),
    ]);
  },
);

const loseWifi = ({ hubs: [hub] }: Home) => {
  hub?.setConnectivity({ isOnWifi: false });
  return () => hub?.setConnectivity({ isOnWifi: true });
};
test.each([
  ['the hub’s Wi-Fi is back after a while', loseWifi, false],
  ['the phone’s network is back after a while', ({ loseNetwork }: Home) => loseNetwork(), false],
  ['the hub’s Wi-Fi is back after the app was restarted', loseWifi, true],
])(
  'the phone cancels its own reminders of a steak, and leaves them to the cloud, when %s',
  async (_, lose, isClosed) => {
    const reminders = recordReminders();
    const home = await startHomeSimulation(() => 0.5, { only: 'TV12-4D-HUB' });
    await home.pass(5);
    startManualCook(home, { targetTemp: 130, restTime: 0 });
    await home.pass(60);
    const reconnect = lose(home);
    await home.pass(60);
    expect(reminders.listPending()).toContain('steak');
    if (isClosed) await home.restart(30);
    reconnect();
    await home.pass(30);
    expect(reminders.listPending()).toEqual([]);
  },
);
