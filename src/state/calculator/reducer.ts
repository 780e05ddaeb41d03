/*
 * Holds the calculator's loaded data, recent searches and the progress of its requests. A request
 * sets a loading flag, and its outcome stores data or an error while data under other keys stays.
 * The loads of nodes share one flag, and they share `error` with `getCalculatorData`, which also
 * records its progress for each category. Cases write to Immer drafts, but `mergeNodes` builds the
 * node maps as plain frozen objects.
 */
import { createReducer, original } from '@reduxjs/toolkit';
import { addRequestCases } from '@/state/access/promiseState';
import { addToLimitedList, RECENT_SEARCH_LIMIT } from '@/state/cookControl/lists';
import { calculatorActionCreators as actions } from './actions';
import type { CalculatorNodes, CalculatorSliceState, CategoryLoad } from './types';

/**
 * The request states start as empty objects, not undefined, because cases fill some of them in
 * place with `Object.assign`. Their `data` is missing at first.
 */
const initialState: CalculatorSliceState = {
  calculatorNodes: {},
  calculatorNodesByPath: {},
  calculatorTypeState: {},
  calculatorSearchState: {},
  resultOptionsState: {},
  searchHistories: {},
  loadingCalculatorNodes: false,
  loadingData: true,
  error: null,
  categoryLoads: {},
  calculatorSetState: {},
  promptsDoNotShowAgain: { indirectHeat: false, editResultsWarning: false },
};

export const calculatorReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getCalculatorData, (state, { payload }) => {
      setDataLoad(state, payload, { loading: true, error: null });
    })
    .addCase(actions.getCalculatorDataSuccess, (state, { meta }) => {
      // Without a category, `meta` is undefined. Then only the shared flags change, and
      // `categoryLoads` stays as it is.
      setDataLoad(state, meta, { loading: false, error: null });
    })
    .addCase(actions.getCalculatorDataFailed, (state, { meta, payload }) => {
      setDataLoad(state, meta, { loading: false, error: payload });
    })

    .addCase(actions.getCalculatorType, ({ calculatorTypeState }) => {
      Object.assign(calculatorTypeState, { loading: true, error: null });
    })
    .addCase(actions.getCalculatorTypeSuccess, (state, { payload }) => {
      const { device_category_id: id } = payload;
      // If the payload has no id, spreading undefined adds no key, so an empty answer ends the
      // loading and leaves the known types alone.
      const data = { ...state.calculatorTypeState.data, ...(id && { [id]: payload }) };
      Object.assign(state.calculatorTypeState, { loading: false, error: null, data });
    })
    .addCase(actions.getCalculatorTypeFailed, ({ calculatorTypeState }, { payload }) => {
      Object.assign(calculatorTypeState, { loading: false, error: payload });
    })

    .addCase(actions.getCalculatorNodes, startNodes)
    .addCase(actions.getCalculatorNodesSuccess, (state, { payload }) => {
      state.calculatorNodes = mergeNodes(state.calculatorNodes, payload);
      state.loadingCalculatorNodes = false;
    })
    .addCase(actions.getCalculatorNodesFailed, failNodes)
    .addCase(actions.getPresetsFile, startNodes)
    .addCase(actions.getCalculatorNodesByPath, startNodes)
    .addCase(actions.getCalculatorNodesByPathSuccess, (state, { payload }) => {
      const { deviceCategoryId: id, nodes } = payload;
      state.calculatorNodesByPath[id] = mergeNodes(state.calculatorNodesByPath[id], nodes);
      state.loadingCalculatorNodes = false;
    })
    .addCase(actions.getCalculatorNodesByPathFailed, failNodes)
    .addCase(actions.clearCalculatorNodesByPath, (state, { payload }) => {
      state.calculatorNodesByPath[payload.deviceCategoryId] = {};
    })

    .addCase(actions.getResultOptions, ({ resultOptionsState }) => {
      Object.assign(resultOptionsState, { loading: true, error: null });
    })
    .addCase(actions.getResultOptionsSuccess, ({ resultOptionsState }, { payload }) => {
      const data = { ...resultOptionsState.data, [payload.calculatorType]: payload.resultOptions };
      Object.assign(resultOptionsState, { loading: false, data });
    })
    .addCase(actions.getResultOptionsFailed, ({ resultOptionsState }, { payload }) => {
      Object.assign(resultOptionsState, { loading: false, error: payload });
    })

    .addCase(actions.addCalculatorSearchHistory, ({ searchHistories }, { payload }) => {
      // The list is undefined before a category's first search. The text is trimmed first, so that
      // " veal " and "veal" count as the same search.
      searchHistories[payload.deviceCategoryId] = addToLimitedList({
        list: searchHistories[payload.deviceCategoryId],
        value: payload.text.trim(),
        limit: RECENT_SEARCH_LIMIT.TIMES_TEMPS,
      });
    })
    .addCase(actions.removeCalculatorSearchHistory, ({ searchHistories }, { payload }) => {
      const texts = searchHistories[payload.deviceCategoryId] ?? [];
      searchHistories[payload.deviceCategoryId] = texts.filter((text) => text !== payload.text);
    })
    .addCase(actions.clearAllCalculatorSearchHistory, ({ searchHistories }, { payload }) => {
      searchHistories[payload.deviceCategoryId] = [];
    })
    .addCase(actions.setDoNotShowAgain, ({ promptsDoNotShowAgain }, { payload: name }) => {
      promptsDoNotShowAgain[name] = true;
    });

  // No `loading` action is passed, and `getCalculatorSearch` has no case here, so the search state
  // changes on an outcome or a reset.
  addRequestCases(builder, 'calculatorSearchState', {
    success: actions.getCalculatorSearchSuccess,
    failed: actions.getCalculatorSearchFailed,
    reset: actions.clearCalculatorSearch,
  });
  addRequestCases(builder, 'calculatorSetState', {
    loading: actions.calculatorSet,
    success: actions.calculatorSetSuccess,
    failed: actions.calculatorSetFailed,
  });
});

function setDataLoad(
  state: CalculatorSliceState,
  category: { deviceCategoryId: string } | undefined,
  load: CategoryLoad,
): void {
  // These two fields follow the latest event of any category. If 3 and 4 are loading and 3
  // succeeds, `loadingData` is false while `categoryLoads[4]` still says loading.
  state.loadingData = load.loading;
  state.error = load.error;
  if (category) state.categoryLoads[category.deviceCategoryId] = load;
}

/**
 * Adds nodes to the known ones. Freezes only the map, because Immer would otherwise freeze each of its thousands of
 * nodes.
 */
function mergeNodes(known: CalculatorNodes | undefined, nodes: CalculatorNodes): CalculatorNodes {
  // `original` returns the plain object behind the draft, because spreading the draft itself would
  // create a draft of each node. New nodes replace known ones with the same key. If nothing is
  // known yet, the payload's own map is stored and frozen, so its sender can't add to it
  // afterwards.
  return Object.freeze(known ? { ...original(known), ...nodes } : nodes);
}

function startNodes(state: CalculatorSliceState): void {
  // A flag, not a count, for three kinds of request. `error` is kept, so that a failure stays
  // visible when another part of a tree starts to load.
  state.loadingCalculatorNodes = true;
}

function failNodes(
  state: CalculatorSliceState,
  { payload }: { payload: CalculatorSliceState['error'] },
): void {
  state.error = payload;
  state.loadingCalculatorNodes = false;
}
