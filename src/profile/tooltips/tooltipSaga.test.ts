import { expect, onTestFinished, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { authActionCreators } from '@/state/auth/actions';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { processActionCreators } from '@/state/process/actions';
import { tooltipActionCreators as actions, type TooltipId } from '@/state/tooltip/actions';
import { startTestStore } from '@/testing/testStore';
import { markTooltipTargetVisible } from '@/ui/shared/tooltip/visibleTargets';
import { tooltipSaga } from './tooltipSaga';

type State = NonNullable<Parameters<typeof startTestStore>[0]>['state'];

const HUB = 'TV12-3C-HUB';
const hub = { device: { model_number: HUB } };

function start(state: State = {}) {
  const app = startTestStore({ families: [tooltipSaga], state: { Tooltip: {}, ...state } });
  return { ...app, hints: () => app.getState().Tooltip };
}

/** Makes the views visible to which these hints point. */
const see = (...ids: TooltipId[]) => onTestFinished(markTooltipTargetVisible(ids));

/**
 * Starts the app with its tab bar. `triggerTooltips` dispatches the actions that the tab bar sends when it becomes
 * visible, and returns the state of the hints.
 */
function showTabs(state: State) {
  see('addingNewAppliance', 'smartBar');
  const app = start(state);
  const triggerTooltips = () => {
    app.dispatch(actions.triggerTooltip('addingNewAppliance'));
    app.dispatch(actions.triggerTooltip('smartBar'));
    return app.hints();
  };
  return { ...app, triggerTooltips };
}

const newcomer = { user: { created_at: '2026-05-01T12:00:00Z' } };

test('a new account gets the hint about adding appliances first, and then the one about its hub', () => {
  const { triggerTooltips, dispatch } = showTabs({ Auth: newcomer, Device: { uniqueDevices: { hub } } });
  expect(triggerTooltips()).toMatchObject({
    currentTooltipId: 'addingNewAppliance',
    shownTooltipIds: ['addingNewAppliance'],
  });
  dispatch(actions.clearId());
  expect(triggerTooltips().currentTooltipId).toBe('smartBar');
  dispatch(actions.clearId());
  expect(triggerTooltips().currentTooltipId).toBeNull();
});

test.each([
  ['an old account', new Date(1650895811000).toISOString()],
  ['an account of an unknown age', 'unknown'],
])('%s needs no hint about adding appliances', (_who, created_at) => {
  const { triggerTooltips } = showTabs({ Auth: { user: { created_at } } });
  expect(triggerTooltips()).toMatchObject({
    currentTooltipId: null,
    shownTooltipIds: ['addingNewAppliance'],
  });
});

test('only the very first liked recipe shows a hint', () => {
  see('favorites');
  const { dispatch, hints } = start();
  dispatch(actions.triggerTooltip('favorites'));
  expect(hints().currentTooltipId).toBeNull();
  dispatch(favoriteActionCreators.addLikedRecipe('1'));
  expect(hints().currentTooltipId).toBe('favorites');

  const known = start({ Favorite: { likedRecipesMap: { 1: false } } });
  known.dispatch(favoriteActionCreators.addLikedRecipe('2'));
  expect(known.hints().currentTooltipId).toBeNull();
});

test('a hint waits until its place is visible, and doesn’t block other hints meanwhile', async () => {
  const { dispatch, hints } = start();
  dispatch(favoriteActionCreators.addLikedRecipe('1'));
  expect(hints()).toMatchObject({ currentTooltipId: null, shownTooltipIds: [] });
  see('favorites');
  await vi.waitFor(() => expect(hints().currentTooltipId).toBe('favorites'));
});

test('a waiting hint isn’t shown to the next user', async () => {
  const { dispatch, hints } = start();
  dispatch(favoriteActionCreators.addLikedRecipe('1'));
  dispatch(authActionCreators.signOutUserSuccess());
  see('favorites');
  await Promise.resolve();
  expect(hints().currentTooltipId).toBeNull();
});

const cook = (changes: object = {}) =>
  processActionCreators.startProcess({
    type: COOKING_CATEGORY.MANUAL,
    model_number: HUB,
    ...changes,
  } as never);

test('the third cook with a probe shows the hint that the target can be changed', () => {
  see('targetTemperatureFunction');
  const { dispatch, hints } = start();
  for (const changes of [{}, { type: COOKING_CATEGORY.GUIDED_COOKING }, { model_number: 'oven' }, {}]) {
    dispatch(cook(changes));
  }
  expect(hints()).toMatchObject({ currentTooltipId: null, counters: { cookControlThermometerCooks: 2 } });
  dispatch(cook({ type: COOKING_CATEGORY.PRESET }));
  expect(hints().currentTooltipId).toBe('targetTemperatureFunction');
});

test('a user who has changed a target gets no hint about that', () => {
  see('targetTemperatureFunction');
  const { dispatch, hints } = start();
  dispatch(actions.incrementCounter('targetTemperatureAdjusted'));
  dispatch(cook({ model_number: 'oven' }));
  expect(hints()).toMatchObject({
    currentTooltipId: null,
    shownTooltipIds: ['targetTemperatureFunction'],
    counters: { cookControlThermometerCooks: 0 },
  });
});

test('viewing readings four times shows the hint that they need no cook', () => {
  see('internalTemperatureFunction');
  const { dispatch, hints } = start();
  for (let view = 0; view < 3; view++) dispatch(actions.incrementCounter('cookControlEnabledProbeViewed'));
  expect(hints().currentTooltipId).toBeNull();
  dispatch(actions.incrementCounter('cookControlEnabledProbeViewed'));
  expect(hints().currentTooltipId).toBe('internalTemperatureFunction');
});
