import { expect, test } from 'vitest';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { tooltipActionCreators as actions } from '@/state/tooltip/actions';
import { startTestStore } from '@/testing/testStore';
import { tooltipSaga } from './tooltipSaga';

type State = NonNullable<Parameters<typeof startTestStore>[0]>['state'];

const hub = { device: { model_number: 'TV12-3C-HUB' } };

/** What the tab bar asks when it comes into view. */
function show({ Auth, Device }: NonNullable<State>) {
  const app = startTestStore({ families: [tooltipSaga], state: { Auth, Device } });
  const ask = () => {
    app.dispatch(actions.triggerTooltip('addingNewAppliance'));
    app.dispatch(actions.triggerTooltip('smartBar'));
    return app.getState().Tooltip;
  };
  return { ...app, ask };
}

test('a new account is first shown where appliances are added, and then what its hub can do', () => {
  const { ask, dispatch } = show({
    Auth: { user: { created_at: '2026-05-01T12:00:00Z' } },
    Device: { uniqueDevices: { hub } },
  });
  expect(ask()).toMatchObject({
    currentTooltipId: 'addingNewAppliance',
    shownTooltipIds: ['addingNewAppliance'],
  });
  dispatch(actions.clearId());
  expect(ask().currentTooltipId).toBe('smartBar');
  dispatch(actions.clearId());
  expect(ask().currentTooltipId).toBeNull();
});

test.each([new Date(1650895811000).toISOString(), 'unknown', undefined])(
  'an account from %s needs no hint about adding appliances',
  (created_at) => {
    const { ask } = show({ Auth: { user: { created_at } }, Device: { uniqueDevices: {} } });
    expect(ask()).toMatchObject({ currentTooltipId: null, shownTooltipIds: ['addingNewAppliance'] });
  },
);

test('only the first recipe that anybody likes is followed by a hint', () => {
  const { dispatch, getState } = startTestStore({ families: [tooltipSaga] });
  dispatch(actions.triggerTooltip('favorites'));
  expect(getState().Tooltip.currentTooltipId).toBeNull();
  dispatch(favoriteActionCreators.addLikedRecipe('1'));
  expect(getState().Tooltip.currentTooltipId).toBe('favorites');

  const known = startTestStore({
    families: [tooltipSaga],
    state: { Favorite: { likedRecipesMap: { 1: false } } },
  });
  known.dispatch(favoriteActionCreators.addLikedRecipe('2'));
  expect(known.getState().Tooltip.currentTooltipId).toBeNull();
});
