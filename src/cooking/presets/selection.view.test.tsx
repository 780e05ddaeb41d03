/*
 * Tests the two hooks behind the presets screen together: one walks through the preset tree, the
 * other keeps how many foods are cooked and what was chosen for each. Every test calls visit,
 * which renders both hooks on a test store, then drives them through their actions or through
 * dispatched server answers. The checks read the names on the way, the choices on offer and the
 * picked foods. The modal portal is mocked, so drawers are checked by the arguments they are shown
 * with.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { removeStorageItem } from '@/state/access/storage';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import type { CalculatorNodes } from '@/state/calculator/types';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { getPresetsState, presetTree } from './testing';
import { useCalculatorByPath } from './useCalculatorByPath';
import { usePresetsSelection } from './usePresetsSelection';

const STEAK = 'root|beef|steak';
const error = { code: 'offline', message: 'No network' };

// Vitest runs a function returned from beforeEach as a cleanup step, and a spy is a function. The
// void keeps it from being returned.
beforeEach(() => void vi.spyOn(modalPortal, 'show').mockReturnValue({} as never));
afterEach(() => {
  vi.restoreAllMocks();
  // One test hides the explanation of indirect heat for good. Without this removal the choice
  // could carry over into other tests.
  removeStorageItem('dontShow.indirectHeatDrawer');
});

/**
 * What differs between tests. Omitted nodes and registered probes fall back to the full tree and
 * four probes in getPresetsState.
 */
interface Visit {
  nodes?: CalculatorNodes;
  registered?: string[];
  probeAddress?: string;
  selectedNodePath?: string;
}

/** Renders the hooks with which the presets screen keeps the user's choices, for a hub. */
function visit({ nodes, registered, probeAddress, selectedNodePath }: Visit = {}) {
  const app = startTestStore({ state: getPresetsState({ nodes, registered }) });
  // The selection hook receives everything the walking hook returns, so both must run in the same
  // render to see the same position in the tree.
  const hook = renderHook(app, () => {
    const walk = useCalculatorByPath({ deviceId: 'hub', selectedNodePath });
    const selection = usePresetsSelection({
      deviceId: 'hub',
      probeAddress,
      deviceCategoryId: '3',
      presetsDeviceType: 'thermometer',
      ...walk,
    });
    return { ...walk, ...selection };
  });
  // Reads the current render at each call. A copied value would stay as it was before the next
  // action.
  const state = () => hook.current.calculatorState;
  return {
    ...app,
    state,
    failure: () => hook.current.failure,
    picks: () => hook.current.presetsSelectionState,
    // Passes in the latest render and applies the resulting updates before returning, so a test
    // can check the outcome on its next line. Two steps that depend on each other need two calls,
    // since one call sees only one render.
    do: (step: (current: typeof hook.current) => void) => act(() => step(hook.current)),
    select: (path: string) => act(() => hook.current.presetsSelectionActions.handleSelectPreset(path)),
    dispatch: (action: Parameters<typeof app.dispatch>[0]) => act(() => void app.dispatch(action)),
    sent: (type: string) => app.actions.filter((action) => action.type === type),
    // Names of the choices made so far, from the root downwards. The root itself isn't among them.
    way: () => state().selectedNodes.map(({ name }) => name),
    options: () => state().currentNodeChildren.map(({ name }) => name),
  };
}

test('a preset tree is loaded if it is missing, and failures of other trees aren’t shown', () => {
  // The default state already holds the tree for category 3, so nothing is requested.
  expect(visit().sent('GET_CALCULATOR_DATA')).toEqual([]);

  const { dispatch, sent, state, failure, options, ...rest } = visit({ nodes: {} });
  expect(sent('GET_CALCULATOR_DATA')).toMatchObject([{ payload: { deviceCategoryId: '3', byPath: true } }]);
  // Meanwhile the oven's presets fail to load, and then succeed.
  dispatch(actions.getCalculatorDataFailed(error, { deviceCategoryId: '4' }));
  // The failure belongs to category 4, while the hub waits for category 3, so loading goes on.
  expect([state().isLoading, failure()]).toEqual([true, undefined]);
  dispatch(actions.getCalculatorDataFailed(error, { deviceCategoryId: '3' }));
  dispatch(actions.getCalculatorDataSuccess({ deviceCategoryId: '4' }));
  // The success for category 4 must not clear the failure of category 3 either.
  expect([state().isLoading, failure()]).toMatchObject([false, { isRetrying: false }]);

  rest.do(({ calculatorActions }) => calculatorActions.refresh());
  // During a retry the failure stays visible and is marked as retrying, instead of giving way to
  // the loading state.
  expect([state().isLoading, failure()]).toMatchObject([false, { isRetrying: true }]);
  dispatch(actions.getCalculatorNodesByPathSuccess({ deviceCategoryId: '3', nodes: presetTree }));
  expect([failure(), options()]).toEqual([undefined, ['Beef', 'Salmon']]);
});

test('missing choices are loaded first, and going back from a preset leads to the last choice', () => {
  // Takes one doneness out of the tree, although the steak still lists its path as a child. That
  // gap is what makes the hook load nodes.
  const { [`${STEAK}|Rare`]: rare, ...nodes } = presetTree;
  const { do: run, select, dispatch, sent, way, options, state } = visit({ nodes });
  select('root|beef');
  run(({ calculatorActions }) => calculatorActions.selectNode(STEAK));
  expect(sent('GET_CALCULATOR_NODES_BY_PATH')).toMatchObject([{ payload: { paths: [`${STEAK}|Rare`] } }]);
  // The way stays at Beef until the missing child arrives. Then the steak opens without being
  // selected again.
  expect([way(), state().isLoadingNodes]).toEqual([['Beef'], true]);
  dispatch(
    actions.getCalculatorNodesByPathSuccess({
      deviceCategoryId: '3',
      nodes: rare ? { [`${STEAK}|Rare`]: rare } : {},
    }),
  );
  expect([way(), state().isLoadingNodes]).toEqual([['Beef', 'Steak'], false]);
  expect(options()).toEqual(['Rare', 'Medium', 'Well Done']);

  run(({ calculatorActions }) => calculatorActions.selectNode(`${STEAK}|Rare`));
  // Selecting a doneness leads straight on to its results node.
  expect(state().resultNode?.path).toBe(`${STEAK}|Rare|results`);
  run(({ calculatorActions }) => calculatorActions.unselectNode(`${STEAK}|Rare|results`));
  // Going back from the results skips Rare as well. Stopping there would leave the user on a node
  // whose only child is the results.
  expect([way(), options()[0]]).toEqual([['Beef', 'Steak'], 'Rare']);
  run(({ calculatorActions }) => calculatorActions.unselectNode('root|beef'));
  expect([way(), options()]).toEqual([[], ['Beef', 'Salmon']]);
});

test('a new tree or a refresh resets the choices, but loading the same tree again doesn’t', () => {
  const { dispatch, do: run, select, way, picks } = visit();
  select(STEAK);
  const load = (version: string) => {
    const root = { node_id: 'root', name: 'root', ...presetTree.root, version };
    dispatch(actions.getCalculatorNodesByPathSuccess({ deviceCategoryId: '3', nodes: { root } }));
  };
  // Version 1 is the version of the tree already loaded, so the way and the open question are
  // kept. Version 2 below resets both.
  load('1');
  expect([way(), picks().highlightedPresetPath]).toEqual([['Beef'], STEAK]);
  run(({ handleRefresh }) => handleRefresh());
  expect([way(), picks().highlightedPresetPath]).toEqual([[], undefined]);
  select(STEAK);
  load('2');
  expect([way(), picks().highlightedPresetPath]).toEqual([[], undefined]);
});

test('three steaks get their donenesses one by one, and the last choice opens the results', () => {
  const { select, do: run, picks, state, way } = visit();
  select(STEAK);
  // Selecting the steak only opens the question of how many to cook. handleSelectNode below then
  // enters the node itself.
  expect(picks().highlightedPresetPath).toBe(STEAK);
  run(({ presetsSelectionActions }) => presetsSelectionActions.setHowMany(3));
  run(({ presetsSelectionActions }) => presetsSelectionActions.handleSelectNode(STEAK));
  const add = (name: string) =>
    run(({ presetsSelectionActions }) =>
      presetsSelectionActions.addMultiPresetResult({
        donenessNode: presetTree[`${STEAK}|${name}`],
        resultNode: presetTree[`${STEAK}|${name}|results`],
      }),
    );
  add('Rare');
  add('Medium');
  // Two of three foods are set up, so the results must stay closed.
  expect(state().resultNode).toBeUndefined();
  add('Medium');
  // The third food was Medium, but the results that open are those of the first one, Rare.
  expect(state().resultNode?.path).toBe(`${STEAK}|Rare|results`);
  // The results show the choices of the first food.
  run(({ presetsSelectionActions }) =>
    presetsSelectionActions.updateMultiPresetResult(0, { donenessNode: presetTree[`${STEAK}|Medium`] }),
  );
  expect(way()).toEqual(['Beef', 'Steak', 'Medium']);

  run(({ presetsSelectionActions }) => presetsSelectionActions.handleUnselectNode(`${STEAK}|Medium|results`));
  // Going back drops the chosen foods but keeps their number, so the donenesses can be chosen
  // again for three.
  expect(picks()).toMatchObject({ howMany: 3, multiPresetResults: [] });
  expect(way()).toEqual(['Beef', 'Steak']);
});

test('food without a choice of doneness gets its probes at once, beginning with the given one', () => {
  // Probe 4 is the one that hubState marks as inactive.
  const { do: run, picks } = visit({ probeAddress: 'p4' });
  run(({ presetsSelectionActions }) => presetsSelectionActions.setHowMany(5));
  // The roast has its results as only child, so there is no doneness to ask for and all five foods
  // are filled in by this one step.
  run(({ presetsSelectionActions }) => presetsSelectionActions.handleSelectNode('root|beef|roast'));
  // Probe 4 comes first although it is offline, because the user opened the presets for it. The last food has no probe,
  // because there are only four.
  expect(picks().multiPresetResults.map(({ probe }) => probe?.address)).toEqual([
    'p4',
    'p1',
    'p2',
    'p3',
    undefined,
  ]);
  run(({ presetsSelectionActions }) => presetsSelectionActions.setMultiPresetResults([]));
  expect(picks().multiPresetResults).toEqual([]);
});

test('the user isn’t asked how many foods to cook if there is only one probe', () => {
  // The accessories still contain four probes. What counts is the hub's own list, which has one
  // here.
  const { select, picks, state } = visit({ registered: ['p1'] });
  select(STEAK);
  expect(picks()).toEqual({ howMany: 1, multiPresetResults: [] });
  expect(state().currentNode?.path).toBe(STEAK);
});

test('indirect heat is explained until the user hides the explanation', () => {
  // Begins at Salmon, so that the grill is the next choice.
  const { select, way } = visit({ selectedNodePath: 'root|salmon' });
  const [GRILL, show] = ['root|salmon|grill', vi.mocked(modalPortal.show)];
  select(GRILL);
  expect(way()).toEqual(['Salmon']);
  // The mock's type doesn't describe the drawer's props, hence the cast. The test needs them to
  // press the drawer's buttons itself.
  const [name, drawer] = show.mock.lastCall as unknown as [
    string,
    { onContinue: () => void; setDontShow: (isChecked: boolean) => void },
  ];
  expect(name).toBe('IndirectHeatDrawer');
  act(() => {
    drawer.setDontShow(true);
    drawer.onContinue();
  });
  // The way only grows once onContinue is called. Until then it stayed at Salmon.
  expect(way()).toEqual(['Salmon', 'Grill']);
  select(GRILL);
  // The second selection must not show the drawer again, so the count is still one.
  expect(show).toHaveBeenCalledOnce();
});

test('choosing a preset that isn’t in the tree shows an error', () => {
  // Replaces the browser's dialog, which would otherwise block the page until somebody closes it.
  const alert = vi.spyOn(window, 'alert').mockReturnValue();
  const { select, way } = visit();
  select('root|dragon');
  expect(alert).toHaveBeenCalledWith('Error\n\nPreset not found');
  expect(way()).toEqual([]);
});
