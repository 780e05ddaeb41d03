import { expect, test, vi } from 'vitest';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import type { Recipe } from '@/state/recipe/types';
import { openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const COOKER = 'TP21-6-WIFI';

const write = (recipe_id: string, device_used: string) =>
  ({ recipe_id, name: recipe_id, cover_photo: `${recipe_id}.jpg`, device_used, steps: [{}, {}] }) as Recipe;

/** Ann's kitchen, and the recipes that she has looked at. */
async function openKitchen() {
  const home = await openHome(() => 0.5);
  const { dispatch, getState, pass } = home;
  await pass(5);
  const guided = () => getState().GuidedCooking;
  const begin = (recipe: Recipe) => {
    const { recipe_id: recipeId, device_used = '' } = recipe;
    dispatch({ type: 'GET_OVERVIEW_RECIPE_SUCCESS', payload: { recipeId, data: recipe } });
    dispatch(actions.createGuidedSession({ recipeId, deviceTypes: [device_used], numberOfSteps: 2 }));
  };
  const sessionOf = (recipeId: string) =>
    guided().guidedSessions[guided().activeRecipes[recipeId]?.guidedId ?? ''];
  return { ...home, guided, begin, sessionOf };
}

test('a recipe gets its cook, then its cooker, and leaves nothing of them behind', async () => {
  const { dispatch, getState, pass, begin, guided, sessionOf, cookers } = await openKitchen();
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  const register = () => dispatch(actions.registerDevice({ recipeId: 'stew', deviceId: cooker.id }));
  begin(write('stew', COOKER));
  begin(write('steak', 'TV12-4D-HUB'));
  register();
  expect(guided().registerDeviceState?.error).toMatchObject({ message: 'Invalid parameters found' });
  await pass(1);

  const { guidedId = '', sessionId = '' } = sessionOf('stew') ?? {};
  expect(sessionId).toMatch(/^\d{9}$/);
  expect(sessionOf('steak')).toMatchObject({ sessionId: sessionOf('steak')?.guidedId });
  register();
  await pass(3);
  expect(cooker.isLinked).toBe(true);
  expect(sessionOf('stew')?.connectedDevices).toMatchObject({
    [cooker.id]: { deviceType: COOKER, sessionId, isLinkedToGuidedCooking: true },
  });
  const process = { guidedId, recipeName: 'stew', stepNumber: 1, gcStatus: 'Active', deviceId: cooker.id };
  expect(getState().Process.uniqueProcesses[sessionId]).toMatchObject(process);
  expect(getState().Device.uniqueDevices[cooker.id]).toMatchObject({
    guidedId,
    sessionId: Number(sessionId),
  });

  dispatch(actions.deleteGuidedSession({ recipeId: 'stew' }));
  await pass(5);
  expect(cooker.isLinked).toBe(false);
  expect(Object.keys(guided().activeRecipes)).toEqual(['steak']);
  expect(Object.keys(guided().guidedSessions)).toEqual([sessionOf('steak')?.guidedId]);
  expect(getState().Process.uniqueProcesses).not.toHaveProperty(sessionId);
  expect(getState().Device.uniqueDevices[cooker.id]?.guidedId).toBeUndefined();
});
