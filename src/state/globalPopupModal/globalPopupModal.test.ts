import { afterEach, expect, test, vi } from 'vitest';
import { globalPopupModalActionCreators as actions } from './actions';
import { globalPopupModalReducer as reducer } from './reducer';

afterEach(() => {
  vi.useRealTimers();
});

test('the action types don’t change', () => {
  expect(Object.values(actions).map(({ type }) => type)).toEqual([
    'GLOBAL_POPUP_INCREMENT_COUNTER',
    'GLOBAL_POPUP_RESET_COUNTER',
    'GLOBAL_POPUP_SET_MODAL',
    'GLOBAL_POPUP_SET_BATTER_OPTIMIZATION_OPENED',
  ]);
});

test('counting restarts after a reset, and the time of the last battery prompt is stored', () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 2, 3, 4, 5) });
  const name = 'ignoreRegisterProbeModal';
  const state = [
    actions.incrementCounter(name),
    actions.incrementCounter(name),
    actions.resetCounter(name),
    actions.incrementCounter(name),
    actions.setGlobalModal('registerProbe'),
    actions.setGlobalModal(),
    actions.setBatteryOptimizationOpened(),
  ].reduce(reducer, undefined);
  expect(state).toEqual({
    counters: { ignoreRegisterProbeModal: 1 },
    currentModal: null,
    batteryOptimizationLastOpened: '2026-01-02T03:04:05.000Z',
  });
});
