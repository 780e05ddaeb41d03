import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { smartThermometerActionCreators as actions } from './actions';

test('action types are the names with a prefix', () => {
  const names = Object.keys(actions);
  expect(names.length).toBeGreaterThanOrEqual(24);
  expect(Object.values(actions).map(({ type }) => type)).toEqual(
    names.map((name) => `SMART_THERMOMETER_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`),
  );
});

test('each request has its own state', () => {
  const { dispatch, getState } = startTestStore();
  const step = { command: 'th_start_session', deviceId: 'hub', recipeId: 'r', guidedId: 'g', index: 0 };
  const error = { code: 'request-failed', message: 'Request failed' };
  dispatch(actions.handleThermometerAction(step));
  dispatch(actions.startSession(step));
  dispatch(actions.startSessionFailed(error));
  dispatch(actions.setDonenessSuccess(true));
  expect(getState().SmartThermometer).toEqual({
    sendToDevice: {},
    handleThermometerActionState: { loading: true, data: null, error: null },
    startSessionState: { loading: false, data: null, error },
    setDonenessState: { loading: false, data: true, error: null },
  });
});
