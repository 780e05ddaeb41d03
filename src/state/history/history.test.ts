import { expect, test } from 'vitest';
import { historyActionCreators as actions } from './actions';
import { historyReducer } from './reducer';

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    getCookAgain: 'GET_COOK_AGAIN',
    getCookAgainSuccess: 'GET_COOK_AGAIN_SUCCESS',
    deleteHistory: 'DELETE_HISTORY',
    deleteHistorySuccess: 'DELETE_HISTORY_SUCCESS',
    deleteHistoryFailed: 'DELETE_HISTORY_FAILED',
    postHistory: 'POST_HISTORY',
    postUnsentHistory: 'POST_UNSENT_HISTORY',
    postHistorySuccess: 'POST_HISTORY_SUCCESS',
    postHistoryFailed: 'POST_HISTORY_FAILED',
  });
});

test('cooks that can be repeated are stored by model', () => {
  const entry = { result_node_id: 'n1', result_node: { node_id: 'n1', name: 'Rice' } };
  const state = [
    actions.getCookAgainSuccess({ modelNumber: 'TP21-6-WIFI', data: [entry] }),
    actions.getCookAgainSuccess({ modelNumber: 'TV11', data: null }),
    actions.deleteHistoryFailed('Gone'),
    actions.postHistoryFailed('Offline'),
  ].reduce(historyReducer, undefined);
  expect(state).toEqual({
    error: 'Gone',
    cookAgainResult: { 'TP21-6-WIFI': [entry], TV11: [] },
    deletedIds: [],
    unsent: {},
  });
});
