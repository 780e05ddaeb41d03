import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { userClientActionCreators as actions } from './actions';

test('the action types don’t change, and the installation’s id is stored', () => {
  expect(Object.values(actions).map(({ type }) => type)).toEqual([
    'SET_CLIENT_ID',
    'HANDLE_USER_CLIENTS',
    'UPDATE_USER_CLIENT',
  ]);
  const { dispatch, getState } = startTestStore();
  dispatch(actions.setClientId('c'));
  expect(getState().UserClient).toEqual({ clientId: 'c' });
});
