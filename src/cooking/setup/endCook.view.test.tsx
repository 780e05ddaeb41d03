/*
 * Tests the two dialogs that ask whether to end a cook, against an app whose store holds a hub, an
 * oven and a cooker. `openKitchen` puts a cook or a followed recipe into that store, and its
 * `ends` lists the actions dispatched so far that end either. The tests open a dialog for a device
 * or probe, answer it or change the store beneath it, and wait for the dialog's `promise` before
 * they check `ends`. That order matters, since an answer is complete only when the dialog has
 * closed.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { DeviceRecord } from '@/state/device/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { renderApp } from '@/testing/renderApp';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface Scene {
  /**
   * Stored under the id 'cook', which the tests use later to remove it.
   */
  cook?: CookProcess;
  cooker?: DeviceRecord;
  /** Id of the recipe that the user follows on this phone with the cooker. */
  guided?: string;
}

const device = (device_id: string, category_id: string, rest: DeviceRecord = {}) => ({
  device_id,
  category_id,
  ...rest,
});

/**
 * The cooker is joined to the guided session g1 in every scene. Whether a recipe counts as running
 * on it also depends on the `cooker` record and `guided`, as the case with `gc_link` shows.
 */
async function openKitchen({ cook, cooker, guided = '' }: Scene) {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Device: {
        uniqueDevices: {
          hub: device('hub', '3'),
          oven: device('oven', '4'),
          cooker: device('cooker', '2', cooker),
        },
      },
      GuidedCooking: {
        activeRecipes: { [guided]: { recipeId: guided, guidedId: 'g1' } },
        guidedSessions: { g1: { connectedDevices: { cooker: { deviceId: 'cooker' } } } },
      },
      Process: { uniqueProcesses: cook ? { cook: { sessionId: 'cook', ...cook } } : {} },
    },
  });
  // A function rather than a list, because actions are still being added after the kitchen has
  // opened. Each call filters anew.
  const ends = () =>
    app.actions.filter(
      (action) =>
        processActionCreators.endCook.match(action) || guidedCookingActions.deleteGuidedSession.match(action),
    );
  return { ...app, ends };
}

const { GUIDED_COOKING } = COOKING_CATEGORY;
const onHub = { deviceId: 'hub', probeAddress: 'p1' };
const onCooker = { deviceId: 'cooker' };

// Each row holds the name, the scene, the device or probe in question, the expected title and the
// expected action. In the first row the question names the hub, but the probe p1 belongs to the
// oven's cook, so the action has to name the oven. The last row has no cook at all: the recipe is
// found through the cooker's own record.
test.each<[string, Scene, { deviceId: string; probeAddress?: string }, string, object]>([
  [
    'an oven’s cook with a probe is ended on the oven',
    { cook: { deviceId: 'oven', cookingSessions: [{ settings: { probe: { probe_address: 'p1' } } }] } },
    onHub,
    'End Cook?',
    processActionCreators.endCook({ deviceId: 'oven', sessionId: 'cook' }),
  ],
  [
    'a recipe ends with its cook',
    {
      cook: {
        probe_address: 'p1',
        type: GUIDED_COOKING,
        recipeId: 'r1',
        recipeName: 'Ham',
      },
    },
    onHub,
    'End Recipe?',
    guidedCookingActions.deleteGuidedSession({ recipeId: 'r1' }),
  ],
  [
    'a recipe that is linked to the cooker ends, too',
    { cooker: { recipeId: 'r2', state: { gc_link: 1 } }, guided: 'r2' },
    onCooker,
    'End Recipe?',
    guidedCookingActions.deleteGuidedSession({ recipeId: 'r2' }),
  ],
])('ending a cook: %s', async (_, scene, question, title, action) => {
  const named = scene.cook?.recipeName;
  const { ends } = await openKitchen(scene);
  const onEnd = vi.fn();
  // Both dialogs must behave alike, so they run one after the other in the same app. Waiting for
  // the first to close keeps its 'End' button from being confused with the second one's.
  for (const name of ['EndCookDrawer', 'EndCookModal'] as const) {
    const { promise } = modalPortal.show(name, { ...question, onEnd });
    await expect.element(page.getByRole('heading', { name: title })).toBeVisible();
    if (named) await expect.element(page.getByText(named, { exact: true })).toBeVisible();
    await page.getByRole('button', { name: 'End', exact: true }).click();
    await promise;
  }
  // One action per dialog, and nothing else that ends a cook or recipe.
  expect(ends()).toEqual([action, action]);
  expect(onEnd).toHaveBeenCalledTimes(2);
});

test('a recipe on another phone can’t be ended here', async () => {
  // Unlike the recipe case above, this cook has no `recipeName`. The dialog then explains the
  // situation and offers 'Got it' in place of 'End'.
  const { ends } = await openKitchen({ cook: { probe_address: 'p1', type: GUIDED_COOKING, recipeId: 'r1' } });
  const onEnd = vi.fn();
  const { promise } = modalPortal.show('EndCookModal', { ...onHub, onEnd });
  await expect.element(page.getByText(/Restarting the hub will cause/)).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'End' })).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Got it' }).click();
  await promise;
  expect([ends(), onEnd.mock.calls]).toEqual([[], []]);
});

test('if the cook is already over, the answer doesn’t end the next cook', async () => {
  const { ends, dispatch } = await openKitchen({ cook: { deviceId: 'hub', probe_address: 'p1' } });
  const onEnd = vi.fn();
  const { promise } = modalPortal.show('EndCookDrawer', { ...onHub, onEnd });
  // The drawer has to be entirely in view before the store changes, so that the question was
  // clearly asked about the first cook.
  await expect.element(page.getByRole('heading', { name: 'End Cook?' })).toBeInViewport({ ratio: 1 });
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'cook' }));
  // The next cook uses the same hub and probe. Looking up the cook by probe at the time of the
  // answer would find this one and end it. Instead no end action is expected, while `onEnd` still
  // runs because the entry is free of the cook in question.
  const process = { sessionId: 'next', deviceId: 'hub', probe_address: 'p1' };
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'next', processObj: process }));
  await page.getByRole('button', { name: 'End', exact: true }).click();
  await promise;
  expect(ends()).toEqual([]);
  expect(onEnd).toHaveBeenCalledOnce();
});

test('the question closes when the cook ends elsewhere', async () => {
  const { ends, dispatch } = await openKitchen({ cook: { deviceId: 'cooker' } });
  const { promise } = modalPortal.show('EndCookModal', onCooker);
  await expect.element(page.getByRole('heading', { name: 'End Cook?' })).toBeVisible();
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'cook' }));
  // No button is pressed here. The promise resolves because removing the cook closes the dialog.
  await promise;
  await expect.element(page.getByRole('heading', { name: 'End Cook?' })).not.toBeInTheDocument();
  expect(ends()).toEqual([]);
});

test('when another phone’s recipe has ended, the user isn’t asked to end it', async () => {
  const { dispatch } = await openKitchen({ cook: { probe_address: 'p1', type: GUIDED_COOKING } });
  const { promise } = modalPortal.show('EndCookModal', { ...onHub, onEnd: vi.fn() });
  await expect.element(page.getByText(/Restarting the hub will cause/)).toBeVisible();
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'cook' }));
  await promise;
  // With the cook gone, the dialog must not switch from its explanation to the ordinary question
  // on its way out.
  await expect.element(page.getByRole('button', { name: 'End', exact: true })).not.toBeInTheDocument();
});
