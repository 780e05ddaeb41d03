import { expect, onTestFinished, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { authActionCreators } from '@/state/auth/actions';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { processActionCreators } from '@/state/process/actions';
import { tooltipActionCreators as actions, type TooltipId } from '@/state/tooltip/actions';
import { startTestStore } from '@/testing/testStore';
import { openPlace } from '@/ui/shared/tooltip/places';
import { tooltipSaga } from './tooltipSaga';

type State = NonNullable<Parameters<typeof startTestStore>[0]>['state'];

const HUB = 'TV12-3C-HUB';
const hub = { device: { model_number: HUB } };

function start(state: State = {}) {
  const app = startTestStore({ families: [tooltipSaga], state: { Tooltip: {}, ...state } });
  return { ...app, hints: () => app.getState().Tooltip };
}

/** Somebody sees what these hints point at. */
const see = (...ids: TooltipId[]) => onTestFinished(openPlace(ids));

/** What the tab bar asks when it comes into view. */
function showTabs(state: State) {
  see('addingNewAppliance', 'smartBar');
  const app = start(state);
  const ask = () => {
    app.dispatch(actions.triggerTooltip('addingNewAppliance'));
    app.dispatch(actions.triggerTooltip('smartBar'));
    return app.hints();
  };
  return { ...app, ask };
}

const newcomer = { user: { created_at: '2026-05-01T12:00:00Z' } };

test('a new account is first shown where appliances are added, and then what its hub can do', () => {
  const { ask, dispatch } = showTabs({ Auth: newcomer, Device: { uniqueDevices: { hub } } });
  expect(ask()).toMatchObject({
    currentTooltipId: 'addingNewAppliance',
    shownTooltipIds: ['addingNewAppliance'],
  });
  dispatch(actions.clearId());
  expect(ask().currentTooltipId).toBe('smartBar');
  dispatch(actions.clearId());
  expect(ask().currentTooltipId).toBeNull();
});

test.each([
  ['an old account', new Date(1650895811000).toISOString()],
  ['an account of an unknown age', 'unknown'],
])('%s needs no hint about adding appliances', (_who, created_at) => {
  const { ask } = showTabs({ Auth: { user: { created_at } } });
  expect(ask()).toMatchObject({ currentTooltipId: null, shownTooltipIds: ['addingNewAppliance'] });
});

test('only the first recipe that anybody likes is followed by a hint', () => {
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

test('a hint waits until somebody sees what it points at, and keeps no other away meanwhile', async () => {
  const { dispatch, hints } = start();
  dispatch(favoriteActionCreators.addLikedRecipe('1'));
  expect(hints()).toMatchObject({ currentTooltipId: null, shownTooltipIds: [] });
  see('favorites');
  await vi.waitFor(() => expect(hints().currentTooltipId).toBe('favorites'));
});

test('a hint that waits is not for the next account', async () => {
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

test('at the third cook with a probe, people learn that a target can be changed', () => {
  see('targetTemperatureFunction');
  const { dispatch, hints } = start();
  for (const changes of [{}, { type: COOKING_CATEGORY.GUIDED_COOKING }, { model_number: 'oven' }, {}]) {
    dispatch(cook(changes));
  }
  expect(hints()).toMatchObject({ currentTooltipId: null, counters: { cookControlThermometerCooks: 2 } });
  dispatch(cook({ type: COOKING_CATEGORY.PRESET }));
  expect(hints().currentTooltipId).toBe('targetTemperatureFunction');
});

test('a cook who has changed a target needs no hint about it', () => {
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

test('a person who has seen readings four times learns that they need no cook', () => {
  see('internalTemperatureFunction');
  const { dispatch, hints } = start();
  for (let view = 0; view < 3; view++) dispatch(actions.incrementCounter('cookControlEnabledProbeViewed'));
  expect(hints().currentTooltipId).toBeNull();
  dispatch(actions.incrementCounter('cookControlEnabledProbeViewed'));
  expect(hints().currentTooltipId).toBe('internalTemperatureFunction');
});
