import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { makeRules } from '@/cooking/thermometer/manual/cookingParams';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { openHome } from '@/testing/soak/home';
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
    const [hub] = home.hubs;
    const [probe] = hub?.probes ?? [];
    if (!hub || !probe) throw new Error('There is no probe');
    await home.pass(5);
    probe.put({ food: 'steak', place: 'grill' });
    const params = { targetTemp: 130, removeTemp: 125, restTime: 5, hasFlipNotification: false };
    const isRecipe = what === 'recipe';
    const data = {
      probe_address: probe.address,
      cooking_category: isRecipe ? COOKING_CATEGORY.GUIDED_COOKING : COOKING_CATEGORY.MANUAL,
      target_temp: 130,
    };
    const cook = { ...data, ...makeRules(params, undefined) };
    home.dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId: 'steak', data: cook }));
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
