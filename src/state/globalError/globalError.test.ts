import { expect, test } from 'vitest';
import { globalErrorActionCreators as actions } from './actions';
import { globalErrorReducer as reducer } from './reducer';
import type { GlobalErrorMessage } from './types';

const message = (title: string): GlobalErrorMessage => ({
  code: 'ow_11',
  deviceId: 'hub',
  title,
  buttons: [],
});

test('alerts are queued in order, and a newer one replaces an older one with the same id', () => {
  const state = [
    actions.setError({ id: 'ow_11_hub', error: message('old') }),
    actions.setError({ id: 'sa_1_1_hub', error: message('battery') }),
    actions.setError({ id: 'oe_4_oven', error: message('oven') }),
    actions.setError({ id: 'ow_11_hub', error: message('new') }),
    actions.deleteError('sa_1_1_hub'),
  ].reduce(reducer, undefined);
  expect(Object.entries(state?.errors ?? {}).map(([id, { title }]) => [id, title])).toEqual([
    ['ow_11_hub', 'new'],
    ['oe_4_oven', 'oven'],
  ]);
  expect(reducer(state, actions.deleteError('sa_1_1_hub'))).toBe(state);
});

test('reports of appliances are processed first in, first out', () => {
  const entry = (deviceId: string) => ({ deviceId, data: {} });
  const pushed = [
    actions.pushSystemAlert(entry('a')),
    actions.pushSystemAlert(entry('b')),
    actions.pushWarning(entry('c')),
  ].reduce(reducer, undefined);
  const state = [actions.shiftSystemAlerts(), actions.shiftWarnings()].reduce(reducer, pushed);
  expect(state?.errorNotifications).toEqual({ systemAlerts: [entry('b')], warnings: [] });
  expect(reducer(state, actions.shiftWarnings())).toBe(state);
});

test('the action types are unique', () => {
  const types = Object.values(actions).map(({ type }) => type);
  expect(new Set(types).size).toBe(12);
});
