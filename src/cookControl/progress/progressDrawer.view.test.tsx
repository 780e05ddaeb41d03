import { ApolloLink } from '@apollo/client';
import { NEVER, of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { graphqlClient } from '@/cloud/graphql/client';
import { getCurrentRoute } from '@/navigation/navigationService';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { DocumentRecord } from '@/state/guidedCookingV2/record';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';

import { answerCookHistory } from '@/testing/cookHistory';
import { preloadDialogs } from '@/testing/DialogStage';
import { renderApp } from '@/testing/renderApp';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { linkedCooker } from './testing';

// Loaded before the tests' patience counts.
await preloadDialogs('ProgressDrawer');

/** Bob's cooks, and who else takes part in them. */
let joined: string[] = [];
let refusals = 0;
let isCloudSilent = false;
graphqlClient.setLink(
  new ApolloLink(({ operationName }) => {
    if (isCloudSilent) return NEVER;
    if (operationName !== 'CookJoin') return of({ data: answerCookHistory({ starter: 'Bob', joined }) });
    if (refusals-- > 0) return of({ errors: [{ message: 'The kitchen is full' }] });
    joined = [...joined, 'Ann'];
    return of({ data: { cookJoin: null } });
  }),
);

const models = { hub: 'TV12-4D-HUB', cooker: 'TP21-6-WIFI', oven: 'TV11' };

interface Scene extends DocumentRecord {
  on?: keyof typeof models;
  role?: string;
}

/** Ann looks at a cook on an appliance that Bob shares with her. */
async function openDrawer({ on = 'hub', role = 'CONTROL', ...cook }: Scene = {}) {
  joined = [];
  await graphqlClient.clearStore();
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Auth: { user: { user_id: 'Ann' } },
      Device: { uniqueDevices: { [on]: { device_id: on, role, device: { model_number: models[on] } } } },
      Process: {
        uniqueProcesses: {
          roast: {
            sessionId: 'roast',
            deviceId: on,
            model_number: models[on],
            name: 'Sunday Roast',
            ...cook,
          },
        },
      },
    },
  });
  const drawer = modalPortal.show('ProgressDrawer', { sessionId: 'roast' });
  await expect.element(page.getByRole('heading')).toBeInViewport({ ratio: 1 });
  return { ...app, ...drawer };
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const isThere = (name: string) => expect.element(button(name)).toBeVisible();
/** What ends a cook asks first. */
async function pressAndConfirm(name: string) {
  await button(name).click();
  await button('End').click();
}
const isAbsent = (name: string) => expect.element(button(name)).not.toBeInTheDocument();

test('a guest joins a cook, after a refusal at the second attempt, and can then end it', async () => {
  refusals = 1;
  const { actions, promise } = await openDrawer();
  await expect.element(page.getByText('Bob is cooking')).toBeVisible();
  await isThere('View Cook');
  await button('Join Cook').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('The kitchen is full');
  await button('Join Cook').click();
  await isThere('Return to Cook');
  await expect.element(page.getByText('Bob and 1 other are cooking')).toBeVisible();
  await pressAndConfirm('End Cook');
  await promise;
  expect(actions.filter(processActionCreators.endCook.match)).toMatchObject([
    { payload: { deviceId: 'hub', sessionId: 'roast' } },
  ]);
});

test('a guest who may only watch sees the cook and ends nothing', async () => {
  await openDrawer({ role: 'VIEW', probe_address: 'p1' });
  await isThere('View Cook');
  await isAbsent('Join Cook');
  await isAbsent('End Cook');
  await button('View Cook').click();
  await expect.poll(() => getCurrentRoute()?.name).toBe('ThermometerActiveCook');
  expect(getCurrentRoute()?.params).toEqual({ deviceId: 'hub', probeAddress: 'p1' });
});

test('a cook can be ended before the cloud says who takes part in it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  isCloudSilent = true;
  onTestFinished(() => {
    isCloudSilent = false;
    vi.useRealTimers();
  });
  const { actions, promise } = await openDrawer({ role: 'OWNER' });
  vi.advanceTimersByTime(3000);
  await pressAndConfirm('End Cook');
  await promise;
  expect(actions.filter(processActionCreators.endCook.match)).toHaveLength(1);
});

test.each<[string, Scene, string, object]>([
  [
    'ends as a whole',
    { type: COOKING_CATEGORY.GUIDED_COOKING, recipeId: 'soup' },
    'End Recipe',
    guidedCookingActions.deleteGuidedSession({ recipeId: 'soup' }),
  ],
  [
    'that nobody knows ends as any cook',
    { type: COOKING_CATEGORY.GUIDED_COOKING },
    'End Recipe',
    processActionCreators.endCook({ deviceId: 'hub', sessionId: 'roast' }),
  ],
  [
    'opens where it stands',
    { type: COOKING_CATEGORY.GUIDED_COOKING, recipeId: 'soup' },
    'Return to Guided Cooking',
    guidedCookingActions.pushRecipe({ recipeId: 'soup', showSnackBar: false }),
  ],
  [
    'ends before it starts over',
    { type: COOKING_CATEGORY.GUIDED_COOKING, recipeId: 'soup' },
    'Start Over',
    guidedCookingActions.deleteGuidedSession({ recipeId: 'soup' }),
  ],
])('a recipe %s', async (_, scene, name, action) => {
  const { actions, promise } = await openDrawer(scene);
  await isAbsent('Join Cook');
  if (name === 'Return to Guided Cooking') await button(name).click();
  else await pressAndConfirm(name);
  await promise;
  await expect.poll(() => actions).toContainEqual(action);
});

const documentCook: Scene = {
  type: COOKING_CATEGORY.GUIDED_COOKING,
  engine: 'v2',
  guidedId: 'roast',
  recipeKey: 'barbecue_chicken_from_the_grill',
  recipeName: 'Barbecue Chicken',
};

test('a cook of a recipe document leads back to its page', async () => {
  await openDrawer(documentCook);
  await button('Return to Guided Cooking').click();
  await expect.poll(() => getCurrentRoute()?.name).toBe('GuidedCookingV2');
});

test('a cook of a recipe document ends alone, and doesn’t start over', async () => {
  const { actions, promise } = await openDrawer(documentCook);
  await isThere('End Cook');
  await isAbsent('Start Over');
  await isAbsent('Join Cook');
  await pressAndConfirm('End Cook');
  await promise;
  expect(actions).toContainEqual(processActionCreators.endCook({ deviceId: 'hub', sessionId: 'roast' }));
});

test('a recipe document that only keeps its cooker ends as a whole', async () => {
  const { actions, promise, dispatch } = await openDrawer({
    on: 'cooker',
    role: 'OWNER',
    type: COOKING_CATEGORY.GUIDED_COOKING,
    engine: 'v2',
    guidedId: 'roast',
    recipeName: 'Pot Roast',
    deviceId: undefined,
    linkedDevice: linkedCooker,
  });
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state: { gc_link: 1 } } }));
  await pressAndConfirm('End Recipe');
  await promise;
  expect(actions).toContainEqual(guidedCookingV2Actions.endRecipe({ sessionId: 'roast' }));
});

test('a cooker starts over, and the drawer goes with a cook that ends elsewhere', async () => {
  const { actions, dispatch, promise } = await openDrawer({ on: 'cooker', role: 'OWNER' });
  await button('Join Cook').click();
  await button('Start Over').click();
  const question = page.getByRole('dialog', { name: 'Start Over?' });
  await expect.element(question.getByText(/with the last settings/)).toBeVisible();
  await question.getByRole('button', { name: 'Start Over' }).click();
  await promise;
  const wanted = deviceActionCreators.startCookOver({ deviceId: 'cooker', sessionId: 'roast' });
  await expect.poll(() => actions).toContainEqual(wanted);

  const next = modalPortal.show('ProgressDrawer', { sessionId: 'roast' });
  await isThere('Return to Cook');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' }));
  await next.promise;
});
