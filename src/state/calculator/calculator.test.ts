/*
 * Sends calculator actions through a test store and checks the resulting state, which covers the
 * creators, the reducer and a selector together. Outcomes are dispatched by hand, in place of a
 * service's answers. Apart from the list of action types, the tests centre on what has to survive
 * a dispatch: data of other categories, nodes loaded earlier, an unresolved error and the identity
 * of a state object.
 */
import { describe, expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { startTestStore } from '@/testing/testStore';
import { calculatorActionCreators as actions } from './actions';
import { presetStartStateSelector } from './selectors';
import type { CalculatorAppTree, CalculatorType } from './types';

/**
 * All failures here use the same error object, so a test that expects a new state object can't
 * pass merely because the errors differ.
 */
const error = Errors.Unknown().promiseError;

function start() {
  const app = startTestStore();
  // `calculator` is a function because a change replaces the state. A slice that was read once
  // would not show later dispatches.
  return { ...app, calculator: () => app.getState().Calculator };
}

test('the action types don’t change', () => {
  // Compares the whole map, so adding, removing or renaming a creator also fails here until the
  // list is updated.
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    getCalculatorData: 'GET_CALCULATOR_DATA',
    getCalculatorDataSuccess: 'GET_CALCULATOR_DATA_SUCCESS',
    getCalculatorDataFailed: 'GET_CALCULATOR_DATA_FAILED',
    getCalculatorType: 'GET_CALCULATOR_TYPE',
    getCalculatorTypeSuccess: 'GET_CALCULATOR_TYPE_SUCCESS',
    getCalculatorTypeFailed: 'GET_CALCULATOR_TYPE_FAILED',
    getCalculatorNodes: 'GET_CALCULATOR_NODES',
    getCalculatorNodesSuccess: 'GET_CALCULATOR_NODES_SUCCESS',
    getCalculatorNodesFailed: 'GET_CALCULATOR_NODES_FAILED',
    getCalculatorNodesByPath: 'GET_CALCULATOR_NODES_BY_PATH',
    getCalculatorNodesByPathSuccess: 'GET_CALCULATOR_NODES_BY_PATH_SUCCESS',
    getCalculatorNodesByPathFailed: 'GET_CALCULATOR_NODES_BY_PATH_FAILED',
    getPresetsFile: 'GET_PRESETS_FILE',
    clearCalculatorNodesByPath: 'CLEAR_CALCULATOR_NODES_BY_PATH',
    getResultOptions: 'GET_RESULT_OPTIONS',
    getResultOptionsSuccess: 'GET_RESULT_OPTIONS_SUCCESS',
    getResultOptionsFailed: 'GET_RESULT_OPTIONS_FAILED',
    getCalculatorSearch: 'RETRIEVE_CALCULATOR_SEARCH',
    getCalculatorSearchSuccess: 'RETRIEVE_CALCULATOR_SEARCH_SUCCESS',
    getCalculatorSearchFailed: 'RETRIEVE_CALCULATOR_SEARCH_FAILED',
    clearCalculatorSearch: 'CLEAR_CALCULATOR_SEARCH',
    addCalculatorSearchHistory: 'ADD_CALCULATOR_SEARCH_HISTORY',
    removeCalculatorSearchHistory: 'REMOVE_CALCULATOR_SEARCH_HISTORY',
    clearAllCalculatorSearchHistory: 'CLEAR_ALL_CALCULATOR_SEARCH_HISTORY',
    calculatorSetDevice: 'CALCULATOR_SET_DEVICE',
    calculatorSetThermometers: 'CALCULATOR_SET_THERMOMETERS',
    calculatorSet: 'CALCULATOR_SET',
    calculatorSetSuccess: 'CALCULATOR_SET_SUCCESS',
    calculatorSetFailed: 'CALCULATOR_SET_FAILED',
    setDoNotShowAgain: 'CALCULATOR_PROMPT_SET_DO_NOT_SHOW_AGAIN',
  });
});

test('a response for one category or type doesn’t change those of others', () => {
  const { dispatch, calculator } = start();
  const type = (id: string) => ({ device_category_id: id, calculator_type: 'AST' }) as CalculatorType;
  const options = [{ name: 'cooking_time' }];
  dispatch(actions.getCalculatorTypeSuccess(type('3')));
  dispatch(actions.getCalculatorTypeSuccess(type('4')));
  // An empty payload means that the service has no record for the category.
  dispatch(actions.getCalculatorTypeSuccess({}));
  // The request clears the error and the failure sets it again, but neither touches `data`. Both
  // records must still be there, and the empty payload must not have added a key.
  dispatch(actions.getCalculatorType({ deviceCategoryId: '4' }));
  dispatch(actions.getCalculatorTypeFailed(error));
  expect(calculator().calculatorTypeState).toEqual({
    loading: false,
    error,
    data: { 3: type('3'), 4: type('4') },
  });

  dispatch(actions.getResultOptionsSuccess({ calculatorType: 'ASC', resultOptions: options }));
  // The options for ASC stay readable while those for AST load. The empty list that follows is a
  // valid answer and gets its own key, which tells it apart from options that were never loaded.
  dispatch(actions.getResultOptions({ calculatorType: 'AST' }));
  expect(calculator().resultOptionsState).toMatchObject({ loading: true, data: { ASC: options } });
  dispatch(actions.getResultOptionsSuccess({ calculatorType: 'AST', resultOptions: [] }));
  expect(calculator().resultOptionsState).toEqual({
    loading: false,
    error: null,
    data: { ASC: options, AST: [] },
  });
});

describe('preset nodes', () => {
  const node = (name: string) => ({ name }) as CalculatorAppTree;
  const [beef, veal, fish] = [node('Beef'), node('Veal'), node('Fish')];

  test('are merged with the known ones until their category is cleared', () => {
    const { dispatch, calculator } = start();
    const load = (deviceCategoryId: string, nodes: Record<string, CalculatorAppTree>) =>
      dispatch(actions.getCalculatorNodesByPathSuccess({ deviceCategoryId, nodes }));
    // Both categories use the path "root". The third load replaces Beef with Veal in category 3,
    // but keeps "root|a" there and Fish in category 4.
    load('3', { root: beef, 'root|a': fish });
    load('4', { root: fish });
    load('3', { root: veal });
    expect(calculator().calculatorNodesByPath).toEqual({
      3: { root: veal, 'root|a': fish },
      4: { root: fish },
    });
    dispatch(actions.clearCalculatorNodesByPath({ deviceCategoryId: '3' }));
    expect(calculator().calculatorNodesByPath).toEqual({ 3: {}, 4: { root: fish } });

    dispatch(actions.getCalculatorNodesSuccess({ a: beef, b: fish }));
    dispatch(actions.getCalculatorNodesSuccess({ a: veal }));
    expect(calculator().calculatorNodes).toEqual({ a: veal, b: fish });
  });

  test.each([
    actions.getCalculatorNodes({ nodeIds: ['a'] }),
    actions.getCalculatorNodesByPath({ deviceCategoryId: '3', paths: ['root'] }),
    actions.getPresetsFile({ deviceCategoryId: '3' }),
  ])('$type loads until its outcome, and a failure stays until the next getCalculatorData', (request) => {
    const { dispatch, calculator } = start();
    dispatch(request);
    expect(calculator().loadingCalculatorNodes).toBe(true);
    // This failure and the success below serve all three requests, because these share one loading
    // flag and one error. Neither the repeated request nor the success clears the error.
    dispatch(actions.getCalculatorNodesByPathFailed(error));
    dispatch(request);
    dispatch(actions.getCalculatorNodesSuccess({ a: beef }));
    expect(calculator()).toMatchObject({ loadingCalculatorNodes: false, error });
    dispatch(actions.getCalculatorData({ deviceCategoryId: '3' }));
    expect(calculator()).toMatchObject({ loadingData: true, error: null });
  });
});

test('recent searches are trimmed, unique and limited in number', () => {
  const { dispatch, calculator } = start();
  const add = (text: string) => dispatch(actions.addCalculatorSearchHistory({ deviceCategoryId: '3', text }));
  const remove = (deviceCategoryId: string, text: string) =>
    dispatch(actions.removeCalculatorSearchHistory({ deviceCategoryId, text }));
  // The second "beef" moves to the front instead of being listed twice, " veal " loses its spaces,
  // and the blank text adds nothing.
  for (const text of ['beef', ' veal ', 'fish', 'beef', '  ']) add(text);
  expect(calculator().searchHistories).toEqual({ 3: ['beef', 'fish', 'veal'] });
  // These make six texts, so the oldest, "veal", is dropped, which leaves c, b, a, beef, fish.
  // Removing "b" then leaves four.
  for (const text of ['a', 'b', 'c']) add(text);
  remove('3', 'b');
  // Category 4 has no history yet. The removal doesn't affect category 3, but leaves an empty list
  // under 4.
  remove('4', 'b');
  expect(calculator().searchHistories).toEqual({ 3: ['c', 'a', 'beef', 'fish'], 4: [] });
  dispatch(actions.clearAllCalculatorSearchHistory({ deviceCategoryId: '3' }));
  expect(calculator().searchHistories).toEqual({ 3: [], 4: [] });
});

test('each failure to start cooks creates a new state object, even if the errors are equal', () => {
  const { dispatch, getState } = start();
  dispatch(actions.calculatorSet());
  dispatch(actions.calculatorSetFailed(error));
  const shown = presetStartStateSelector(getState());
  expect(shown).toEqual({ loading: false, data: null, error });

  // Other calculator actions must not replace the object. Code that clears an old failure relies
  // on its identity, and would take a new object for a newer attempt.
  dispatch(actions.getCalculatorData({ deviceCategoryId: '3' }));
  dispatch(actions.getCalculatorSearchSuccess({}));
  expect(presetStartStateSelector(getState())).toBe(shown);

  dispatch(actions.calculatorSet());
  expect(presetStartStateSelector(getState())).toEqual({ loading: true, data: null, error: null });
  dispatch(actions.calculatorSetFailed(error));
  // Has the same content as `shown` but is another object, so a repeated failure can be told from
  // the first.
  expect(presetStartStateSelector(getState())).not.toBe(shown);
});
