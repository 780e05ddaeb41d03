import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useState } from 'react';
import { logSelectedNodeAnalytics } from '@/cooking/presets/logSelectedNodeAnalytics';
import { useCalculatorSearch } from '@/cooking/presets/useCalculatorSearch';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { calculatorTypeDataSelector, categoryLoadSelector } from '@/state/calculator/selectors';
import type { CalculatorAppTree, CalculatorNodeResult, CalculatorNodes } from '@/state/calculator/types';
import {
  deviceManifestVersionSelector,
  deviceModelsCategoryIdSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useStable } from '@/ui/shared/useStable';

/** The choices from the top down, and the preset to which they have led. */
export interface CalculatorChoice {
  selectedNodes: readonly CalculatorAppTree[];
  resultNode?: CalculatorNodeResult;
}

/** Where somebody wants to go once its nodes are there. */
interface Destination {
  selectedNodes: readonly CalculatorAppTree[];
  isSearchHit: boolean;
}

const NO_CHOICES: readonly CalculatorAppTree[] = [];

const getMissing = (nodes: CalculatorNodes, parents: readonly CalculatorAppTree[]): string[] =>
  parents.flatMap(({ children = [] }) => children.filter((id) => !nodes[id]));

/** What is offered after the latest choice, or where the choices have led. */
function getLevel(nodes: CalculatorNodes, currentNode: CalculatorAppTree | undefined) {
  const children = currentNode?.children ?? [];
  const first = nodes[children[0] ?? ''];
  if (first?.node_type === 'external') {
    return { currentNode: undefined, currentNodeChildren: [], resultNode: first.data?.results };
  }
  const currentNodeChildren = children.flatMap((id) => nodes[id] ?? []);
  return { currentNode, currentNodeChildren, resultNode: undefined };
}

export type TimesTempsState = ReturnType<typeof useCalculatorById>['calculatorState'];
export type TimesTempsActions = ReturnType<typeof useCalculatorById>['calculatorActions'];

/** One way through the cooker's preset tree, which is loaded in pages as somebody goes down. */
export function useCalculatorById({ deviceId }: { deviceId: string }) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const firmwareVersion = useAppSelector((state) => deviceManifestVersionSelector(state, { deviceId }));
  const deviceCategoryId = useAppSelector((state) => deviceModelsCategoryIdSelector(state, { modelNumber }));
  const rootId = useAppSelector(
    (state) => calculatorTypeDataSelector(state)?.[deviceCategoryId]?.versions?.[0]?.node_id,
  );
  const nodes = useAppSelector((state) => state.Calculator.calculatorNodes);
  const load = useAppSelector((state) => categoryLoadSelector(state, { deviceCategoryId }));
  // Another category that loads well doesn't mend this one.
  const error = useAppSelector((state) => state.Calculator.error) ?? load?.error;
  const promptsDoNotShowAgain = useAppSelector((state) => state.Calculator.promptsDoNotShowAgain);
  const { getCalculatorData, getCalculatorNodes, addCalculatorSearchHistory } = useSliceActions('Calculator');
  const { searchDebounced } = useCalculatorSearch(deviceCategoryId);
  const root = nodes[rootId ?? ''];

  const [selectedNodes, setSelectedNodes] = useState(NO_CHOICES);
  const [destination, setDestination] = useState<Destination>();
  const [cookAgain, setCookAgain] = useState<CalculatorChoice>();
  // What can't be loaded isn't waited for.
  if (error && destination) setDestination(undefined);

  const loadData = useStable(() => {
    getCalculatorData({ deviceCategoryId, firmwareVersion });
  });
  const start = useEffectEvent(() => {
    if (deviceCategoryId && (!root || error)) loadData();
  });
  // Before anything is seen: the store may still hold the failure of an earlier visit.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the category may only become known later
  useLayoutEffect(() => start(), [deviceCategoryId]);

  /** What was on its way before gives way to the latest wish. */
  function setPath(path: readonly CalculatorAppTree[]) {
    setSelectedNodes(path);
    setDestination(undefined);
  }
  function goTo({ selectedNodes: path, isSearchHit }: Destination) {
    setPath(path);
    if (!isSearchHit) logSelectedNodeAnalytics(path.at(-1), modelNumber);
  }
  function goWhenLoaded(wanted: Destination, missing: string[]) {
    if (missing.length === 0) return goTo(wanted);
    setDestination(wanted);
    getCalculatorNodes({ nodeIds: missing });
  }
  const arrive = useEffectEvent(() => {
    if (destination) goTo(destination);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever has come, it is all that there is for now
  useEffect(() => arrive(), [nodes]);

  const level = useMemo(() => getLevel(nodes, selectedNodes.at(-1) ?? root), [nodes, selectedNodes, root]);
  const { currentNode, currentNodeChildren, resultNode } = level;

  const selectNode = useStable((nodeId: string) => {
    // A second press on a card comes when its level has gone.
    const node = currentNodeChildren.find(({ node_id }) => node_id === nodeId);
    if (!node) return;
    goWhenLoaded({ selectedNodes: [...selectedNodes, node], isSearchHit: false }, getMissing(nodes, [node]));
  });
  /** Takes a choice back with all that followed; the last one when there is no such choice. */
  const unselectNode = useStable((nodeId: string) => {
    const index = selectedNodes.findIndex(({ node_id }) => node_id === nodeId);
    setPath(selectedNodes.slice(0, index < 0 ? -1 : index));
  });
  const clearSelectedNodes = useStable(() => {
    setPath(NO_CHOICES);
    setCookAgain(undefined);
  });
  /** Somebody does something else meanwhile. */
  const stopWaiting = useStable(() => setDestination(undefined));
  const refresh = useStable(() => {
    loadData();
    clearSelectedNodes();
  });
  const selectSearchResultNode = useStable((hit: CalculatorAppTree) => {
    const path = [...(hit.ancestors ?? []), hit];
    goWhenLoaded({ selectedNodes: path, isSearchHit: true }, getMissing(nodes, path));
    addCalculatorSearchHistory({ deviceCategoryId, text: hit.name ?? '' });
  });

  const isWaiting = !!destination;
  const isWaitingForHit = !!destination?.isSearchHit;
  const isLoading = (load ? load.loading : !root) || isWaitingForHit;
  const hasResult = !!resultNode && Object.keys(resultNode).length > 0;
  const calculatorState = useMemo(
    () => ({
      selectedNodes,
      /** Whose children are offered; none when the choices have led to a preset. */
      currentNode,
      currentNodeChildren,
      resultNode,
      hasResult,
      /** An earlier cook that is to be made again, whatever is chosen in the tree. */
      cookAgain,
      isLoading,
      isLoadingNodes: isWaiting && !isWaitingForHit,
      error,
      promptsDoNotShowAgain,
    }),
    [
      selectedNodes,
      currentNode,
      currentNodeChildren,
      resultNode,
      hasResult,
      cookAgain,
      isLoading,
      isWaiting,
      isWaitingForHit,
      error,
      promptsDoNotShowAgain,
    ],
  );
  const calculatorActions = useMemo(
    () => ({
      /** Asks again and leaves what was chosen. */
      load: loadData,
      selectNode,
      unselectNode,
      clearSelectedNodes,
      stopWaiting,
      refresh,
      search: searchDebounced,
      selectSearchResultNode,
      setCookAgain,
    }),
    [
      loadData,
      selectNode,
      unselectNode,
      clearSelectedNodes,
      stopWaiting,
      refresh,
      searchDebounced,
      selectSearchResultNode,
    ],
  );
  return { calculatorState, calculatorActions };
}
