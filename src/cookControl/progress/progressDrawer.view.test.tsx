/*
 * Tests the drawer of a running cook in the rendered app, as seen by Ann while Bob is the one who
 * started the cook. A fake link answers the cloud's requests from a few shared variables, which
 * the tests set before they open the drawer. openDrawer puts one device and one process into the
 * state, shows the drawer and returns the recorded actions with a promise for its closing. Most
 * checks look at the dispatched actions or at the current route.
 */
import { ApolloLink } from '@apollo/client';
import { NEVER, of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { graphqlClient } from '@/cloud/graphql/client';
import { getCurrentRoute } from '@/navigation/navigationService';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { DocumentCook } from '@/state/guidedCookingV2/record';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';

import { createCookHistoryResponse } from '@/testing/cookHistory';
import { preloadDialogs } from '@/testing/DialogStage';
import { renderApp } from '@/testing/renderApp';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { linkedCooker } from './testing';

// Loaded here, so that loading doesn't count towards the tests' time limits.
await preloadDialogs('ProgressDrawer');

/** Users who have joined Bob's cook. */
let joined: string[] = [];
/**
 * Number of requests to join that are still to be refused.
 */
let refusals = 0;
/**
 * While true, requests get no answer at all.
 */
let isCloudSilent = false;
graphqlClient.setLink(
  new ApolloLink(({ operationName }) => {
    // NEVER neither emits nor completes, so the request stays pending.
    if (isCloudSilent) return NEVER;
    // Any operation other than joining gets the cook's history, which lists those who have joined
    // so far.
    if (operationName !== 'CookJoin')
      return of({ data: createCookHistoryResponse({ starter: 'Bob', joined }) });
    // The value is compared before it is lowered. With 1, the first attempt is refused and leaves
    // 0, and the second passes. Values below 0 let requests pass too.
    if (refusals-- > 0) return of({ errors: [{ message: 'The kitchen is full' }] });
    joined = [...joined, 'Ann'];
    return of({ data: { cookJoin: null } });
  }),
);

/**
 * The keys also serve as device ids in openDrawer.
 */
const models = { hub: 'TV12-4D-HUB', cooker: 'TP21-6-WIFI', oven: 'TV11' };

/**
 * Fields other than these two are copied into the process.
 */
interface Scene extends DocumentCook {
  on?: keyof typeof models;
  role?: string;
}

/** Opens the drawer for Ann. The cook runs on an appliance that Bob shares with her. */
async function openDrawer({ on = 'hub', role = 'CONTROL', ...cook }: Scene = {}) {
  // The list of users and the client's cache outlive a test, so both are reset. Otherwise Ann
  // could already count as joined.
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
  // Waits until the heading is entirely on screen, so that the tests don't click while the drawer
  // is still moving in.
  await expect.element(page.getByRole('heading')).toBeInViewport({ ratio: 1 });
  return { ...app, ...drawer };
}

/**
 * The match is exact because 'End' would otherwise also find 'End Cook'.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const expectShown = (name: string) => expect.element(button(name)).toBeVisible();
/** Presses a button that ends a cook, and confirms the question that follows. */
async function pressAndConfirm(name: string) {
  await button(name).click();
  await button('End').click();
}
const expectHidden = (name: string) => expect.element(button(name)).not.toBeInTheDocument();

test('a guest is refused, joins the cook at the second attempt, and can then end it', async () => {
  // Has to be set before the first click on the button to join.
  refusals = 1;
  const { actions, promise } = await openDrawer();
  await expect.element(page.getByText('Bob is cooking')).toBeVisible();
  await expectShown('View Cook');
  await button('Join Cook').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('The kitchen is full');
  await button('Join Cook').click();
  await expectShown('Return to Cook');
  await expect.element(page.getByText('Bob and 1 other are cooking')).toBeVisible();
  await pressAndConfirm('End Cook');
  await promise;
  // Comparing with a list of one also proves that the cook was ended only once.
  expect(actions.filter(processActionCreators.endCook.match)).toMatchObject([
    { payload: { deviceId: 'hub', sessionId: 'roast' } },
  ]);
});

test("a guest who may only view a cook can't end it", async () => {
  // The probe's address ends up in the parameters of the page that opens.
  await openDrawer({ role: 'VIEW', probe_address: 'p1' });
  await expectShown('View Cook');
  await expectHidden('Join Cook');
  await expectHidden('End Cook');
  await button('View Cook').click();
  // Polled, because the page opens only after the delay for closing the drawer.
  await expect.poll(() => getCurrentRoute()?.name).toBe('ThermometerActiveCook');
  expect(getCurrentRoute()?.params).toEqual({ deviceId: 'hub', probeAddress: 'p1' });
});

test('a cook can be ended before the cloud reports who takes part in it', async () => {
  // Only these two functions are faked. They also advance with real time, so that the app keeps
  // working between the explicit jumps.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  isCloudSilent = true;
  // Runs even if the test fails, so that later tests get answers and real timers again.
  onTestFinished(() => {
    isCloudSilent = false;
    vi.useRealTimers();
  });
  const { actions, promise } = await openDrawer({ role: 'OWNER' });
  // Jumps ahead three seconds, as no answer will arrive that could end a wait for the
  // participants.
  vi.advanceTimersByTime(3000);
  await pressAndConfirm('End Cook');
  await promise;
  expect(actions.filter(processActionCreators.endCook.match)).toHaveLength(1);
});

test('the button is busy while the cook is ending', async () => {
  const { dispatch } = await openDrawer();
  await button('Join Cook').click();
  // Sets the flag directly instead of ending the cook, so that the test decides when the busy
  // state begins and ends.
  const setEnding = (isEnding: boolean) =>
    dispatch(processActionCreators.setCooksEnding({ sessionIds: ['roast'], isEnding }));
  // Matches the start of the name, so the button is still found if the progress bar adds to its
  // name.
  const endButton = page.getByRole('button', { name: /^End Cook/ });
  await expect.element(endButton).toBeEnabled();
  setEnding(true);
  await expect.element(endButton).toBeDisabled();
  await expect.element(endButton.getByRole('progressbar')).toBeVisible();
  setEnding(false);
  await expect.element(endButton).toBeEnabled();
});

// Each row holds the end of the test's title, the cook, the button to press and the action that
// must follow. The second row has no recipeId, so the cook is ended by its session instead of
// deleting a guided session.
test.each<[string, Scene, string, object]>([
  [
    'is ended as a whole',
    { type: COOKING_CATEGORY.GUIDED_COOKING, recipeId: 'soup' },
    'End Recipe',
    guidedCookingActions.deleteGuidedSession({ recipeId: 'soup' }),
  ],
  [
    'that the app doesn’t know is ended like any other cook',
    { type: COOKING_CATEGORY.GUIDED_COOKING },
    'End Recipe',
    processActionCreators.endCook({ deviceId: 'hub', sessionId: 'roast' }),
  ],
  [
    'opens at its current step',
    { type: COOKING_CATEGORY.GUIDED_COOKING, recipeId: 'soup' },
    'Return to Guided Cooking',
    guidedCookingActions.pushRecipe({ recipeId: 'soup', showSnackBar: false }),
  ],
  [
    'is ended before it starts over',
    { type: COOKING_CATEGORY.GUIDED_COOKING, recipeId: 'soup' },
    'Start Over',
    guidedCookingActions.deleteGuidedSession({ recipeId: 'soup' }),
  ],
])('a recipe %s', async (_, scene, name, action) => {
  const { actions, promise } = await openDrawer(scene);
  await expectHidden('Join Cook');
  // Returning to a recipe asks no question, while the other buttons have to be confirmed.
  if (name === 'Return to Guided Cooking') await button(name).click();
  else await pressAndConfirm(name);
  await promise;
  // The promise settles when the drawer closes, but an action may come only after the delay that
  // follows, so it is polled.
  await expect.poll(() => actions).toContainEqual(action);
});

/**
 * Has the type of a guided recipe as well, so these tests also show that the drawer tells the two
 * kinds apart.
 */
const documentCook: Scene = {
  type: COOKING_CATEGORY.GUIDED_COOKING,
  engine: 'v2',
  guidedId: 'roast',
  recipeKey: 'barbecue_chicken_from_the_grill',
  recipeName: 'Barbecue Chicken',
};

test("the drawer of a recipe document's cook opens the recipe's page", async () => {
  await openDrawer(documentCook);
  await button('Return to Guided Cooking').click();
  await expect.poll(() => getCurrentRoute()?.name).toBe('GuidedCookingV2');
});

test('a cook of a recipe document can be ended by itself, but not started over', async () => {
  const { actions, promise } = await openDrawer(documentCook);
  await expectShown('End Cook');
  // Starting over is offered for a guided recipe but not for a document's cook, although both
  // share a type.
  await expectHidden('Start Over');
  await expectHidden('Join Cook');
  await pressAndConfirm('End Cook');
  await promise;
  expect(actions).toContainEqual(processActionCreators.endCook({ deviceId: 'hub', sessionId: 'roast' }));
});

test('a recipe document that only reserves its cooker is ended as a whole', async () => {
  // The undefined deviceId overrides the default of openDrawer, because the scene is spread last.
  // The cooker is then known only through linkedDevice.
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
  // The cooker reports its link to the recipe only now, so the drawer has to react to a change
  // while it is open.
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state: { gc_link: 1 } } }));
  await pressAndConfirm('End Recipe');
  await promise;
  // The whole recipe ends through its session id, not through endCook with a device.
  expect(actions).toContainEqual(guidedCookingV2Actions.endRecipe({ sessionId: 'roast' }));
});

test('a cooker starts its cook over, and the drawer closes when the cook ends elsewhere', async () => {
  const { actions, dispatch, promise } = await openDrawer({ on: 'cooker', role: 'OWNER' });
  await button('Join Cook').click();
  await button('Start Over').click();
  // The question has a button with the same name as the drawer's, so the search is limited to the
  // dialog. pressAndConfirm doesn't fit, as it looks for 'End'.
  const question = page.getByRole('dialog', { name: 'Start Over?' });
  await expect.element(question.getByText(/with its current settings/)).toBeVisible();
  await question.getByRole('button', { name: 'Start Over' }).click();
  await promise;
  const expectedAction = deviceActionCreators.startCookOver({ deviceId: 'cooker', sessionId: 'roast' });
  await expect.poll(() => actions).toContainEqual(expectedAction);

  // Opened again without openDrawer, which would reset the list of users, so Ann still counts as
  // joined.
  const next = modalPortal.show('ProgressDrawer', { sessionId: 'roast' });
  await expectShown('Return to Cook');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' }));
  // Nothing is pressed here: the promise settles only if removing the process closes the drawer,
  // and otherwise the test runs into its time limit.
  await next.promise;
});
