import { expect, test, vi } from 'vitest';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { openHome } from '@/testing/soak/home';
import { pressureCook, sear, steam, time } from '../../../../../simulator/content/cookbook/orders';
import { followRecipe } from '../testing';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

async function openKitchen() {
  const home = await openHome(() => 0.5);
  const [pot, other] = home.cookers;
  if (!pot || !other) throw new Error('There are no pots');
  await home.pass(5);
  return { ...home, pot, other, guided: () => home.getState().GuidedCooking };
}
type Kitchen = Awaited<ReturnType<typeof openKitchen>>;

async function startSearing({ pot, pass }: Kitchen) {
  pot.takeCook({
    category: 3,
    session_id: 123456789,
    cooking_method: 1,
    cooking_time: 3600,
    preheat_enabled: 0,
  });
  pot.pressStart();
  await pass(2);
}

test('a jump stops the pot first, and the steps before it count as done', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, pot } = kitchen;
  const parts = [
    [[], [], [sear(5)]],
    [[], [], []],
  ];
  const stew = followRecipe(kitchen, { recipeId: 'stew', deviceId: pot.id, parts });
  await startSearing(kitchen);

  pot.place({ isPluggedIn: false });
  dispatch(actions.setInitialIndex({ recipeId: 'stew', index: 3 }));
  await pass(6);
  expect(kitchen.guided().markAsCompleteState?.error?.message).toMatch('could not cancel the device');
  expect(stew.progress()).toBe('......');

  pot.place({ isPluggedIn: true });
  await pass(5);
  await startSearing(kitchen);
  dispatch(actions.setInitialIndex({ recipeId: 'stew', index: 3 }));
  await pass(3);
  expect([pot.state, stew.progress(), stew.stepNumber()]).toEqual(['standby', 'xxx...', 4]);
});

test('a section’s cook ends with it, and a step that is done meanwhile stays done', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, pot } = kitchen;
  const stew = followRecipe(kitchen, { recipeId: 'stew', deviceId: pot.id, parts: [[[]], [[], [], []]] });
  await startSearing(kitchen);
  const mark = { recipeId: 'stew', completeCurrentStep: true, snapToNextStepOnSuccess: true };
  dispatch(actions.markAsComplete({ ...mark, index: 0 }));
  expect(stew.progress()).toBe('....');
  dispatch(actions.markAsComplete({ ...mark, index: 1 }));
  expect(stew.progress()).toBe('.x..');
  await pass(3);
  expect([pot.state, stew.progress(), stew.stepNumber()]).toEqual(['standby', 'xx..', 3]);

  dispatch(actions.finishLastStep({ recipeId: 'stew' }));
  expect(stew.progress()).toBe('xx.x');
});

const press = (index: number) => actions.handleStepActions({ recipeId: 'stew', index });

test('a pressure step waits for the cooker’s key, and gives up after half a minute', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, pot, other, guided } = kitchen;
  const parts = [
    [[pressureCook(1, 'quick')], []],
    [[steam(5)], [time(1)], []],
  ];
  const stew = followRecipe(kitchen, { recipeId: 'stew', deviceId: pot.id, parts });
  pot.isLinked = true;
  pot.changed();
  await pass(1);
  other.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  other.pressStart();

  dispatch(press(0));
  await pass(25);
  expect([pot.state, stew.progress()]).toEqual(['pending', '.....']);
  expect(guided()).toMatchObject({
    showSendButtonUpdateRequest: false,
    handleStepActionsState: { loading: true },
  });
  await pass(10);
  expect([pot.state, stew.progress()]).toEqual(['standby', '.....']);
  expect(guided()).toMatchObject({
    showSendButtonUpdateRequest: true,
    guidedCookingPageErrorMessageUpdateRequest: expect.stringContaining('tap "Try Again"'),
    handleStepActionsState: { loading: false },
  });
  expect(kitchen.actions.filter(actions.cancelDevice.match)).toHaveLength(1);
  expect(kitchen.getState().GlobalError.errors).toEqual({});
});
