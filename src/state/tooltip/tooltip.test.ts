import { expect, test } from 'vitest';
import { tooltipActionCreators as actions } from './actions';
import { tooltipReducer as reducer } from './reducer';

test('the action types don’t change', () => {
  expect(Object.values(actions).map(({ type }) => type)).toEqual([
    'TOOLTIP_SET_ID',
    'TOOLTIP_CLEAR_ID',
    'TOOLTIP_INCREMENT_COUNTER',
    'TOOLTIP_TRIGGER_TOOLTIP',
    'TOOLTIP_ADD_SHOWN_TOOLTIP_ID',
  ]);
});

test('only one hint is visible at a time, and each hint is shown only once', () => {
  const first = [
    actions.addShownTooltipId('smartBar'),
    actions.setId('smartBar'),
    actions.setId('favorites'),
  ].reduce(reducer, undefined);
  expect(first).toMatchObject({ currentTooltipId: 'favorites', shownTooltipIds: ['smartBar', 'favorites'] });
  expect(reducer(first, actions.setId('cookAgain'))).toBe(first);

  const closed = reducer(first, actions.clearId());
  expect(reducer(closed, actions.setId('favorites'))).toBe(closed);
  expect(reducer(closed, actions.setId('cookAgain')).currentTooltipId).toBe('cookAgain');
});

test('a counter that is missing in the stored state starts at 1', () => {
  const stored = { ...reducer(undefined, { type: '' }), counters: {} as never };
  const state = reducer(stored, actions.incrementCounter('cookControlThermometerCooks'));
  expect(state.counters).toEqual({ cookControlThermometerCooks: 1 });
});
