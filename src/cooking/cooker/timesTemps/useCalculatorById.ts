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
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** The user's choices, from the root of the preset tree down, and the preset to which they led. */
export interface CalculatorChoice {
  selectedNodes: readonly CalculatorAppTree[];
  resultNode?: CalculatorNodeResult;
}

/** Choices that will be shown as soon as their nodes are loaded. */
interface Destination {
  selectedNodes: readonly CalculatorAppTree[];
  isSearchHit: boolean;
}

const NO_CHOICES: readonly CalculatorAppTree[] = [];

const getMissing = (nodes: CalculatorNodes, parents: readonly CalculatorAppTree[]): string[] =>
  parents.flatMap(({ children = [] }) => children.filter((id) => !nodes[id]));

/** Returns the next choices, or the preset to which the choices have led. */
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

/** The user's path through the cooker's preset tree. Its nodes are loaded as the user goes down. */
export function useCalculatorById({ deviceId }: { deviceId: string }) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const firmwareVersion = useAppSelector((state) => deviceManifestVersionSelector(state, { deviceId }));
  const deviceCategoryId = useAppSelector((state) => deviceModelsCategoryIdSelector(state, { modelNumber }));
  const rootId = useAppSelector(
    (state) => calculatorTypeDataSelector(state)?.[deviceCategoryId]?.versions?.[0]?.node_id,
  );
  const nodes = useAppSelector((state) => state.Calculator.calculatorNodes);
  const load = useAppSelector((state) => categoryLoadSelector(state, { deviceCategoryId }));
  // `Calculator.error` belongs to the latest request. If another category has loaded since, use the error of this
  // category.
  const error = useAppSelector((state) => state.Calculator.error) ?? load?.error;
  const promptsDoNotShowAgain = useAppSelector((state) => state.Calculator.promptsDoNotShowAgain);
  const { getCalculatorData, getCalculatorNodes, addCalculatorSearchHistory } = useSliceActions('Calculator');
  const { searchDebounced } = useCalculatorSearch(deviceCategoryId);
  const root = nodes[rootId ?? ''];

  const [selectedNodes, setSelectedNodes] = useState(NO_CHOICES);
  const [destination, setDestination] = useState<Destination>();
  const [cookAgain, setCookAgain] = useState<CalculatorChoice>();
  // Stop waiting for nodes that failed to load.
  if (error && destination) setDestination(undefined);

  const loadData = useStableCallback(() => {
    getCalculatorData({ deviceCategoryId, firmwareVersion });
  });
  const start = useEffectEvent(() => {
    if (deviceCategoryId && (!root || error)) loadData();
  });
  // Start loading before the first paint. Otherwise an error from an earlier visit would be shown for a moment.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again once the category is known
  useLayoutEffect(() => start(), [deviceCategoryId]);

  /** Shows the given choices, and cancels any that are still loading. */
  function setPath(path: readonly CalculatorAppTree[]) {
    setSelectedNodes(path);
    setDestination(undefined);
  }
  function goTo({ selectedNodes: path, isSearchHit }: Destination) {
    setPath(path);
    if (!isSearchHit) logSelectedNodeAnalytics(path.at(-1), modelNumber);
  }
  function goWhenLoaded(target: Destination, missing: string[]) {
    if (missing.length === 0) return goTo(target);
    setDestination(target);
    getCalculatorNodes({ nodeIds: missing });
  }
  const arrive = useEffectEvent(() => {
    if (destination) goTo(destination);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever nodes have loaded
  useEffect(() => arrive(), [nodes]);

  const level = useMemo(() => getLevel(nodes, selectedNodes.at(-1) ?? root), [nodes, selectedNodes, root]);
  const { currentNode, currentNodeChildren, resultNode } = level;

  const selectNode = useStableCallback((nodeId: string) => {
    // Ignore a second press on a card whose level is no longer shown.
    const node = currentNodeChildren.find(({ node_id }) => node_id === nodeId);
    if (!node) return;
    goWhenLoaded({ selectedNodes: [...selectedNodes, node], isSearchHit: false }, getMissing(nodes, [node]));
  });
  /** Reverts a choice and all later ones. Reverts the last choice if there is none with this id. */
  const unselectNode = useStableCallback((nodeId: string) => {
    const index = selectedNodes.findIndex(({ node_id }) => node_id === nodeId);
    setPath(selectedNodes.slice(0, index < 0 ? -1 : index));
  });
  const clearSelectedNodes = useStableCallback(() => {
    setPath(NO_CHOICES);
    setCookAgain(undefined);
  });
  /** Cancels a choice that is still loading. Call it when the user does something else. */
  const stopWaiting = useStableCallback(() => setDestination(undefined));
  const refresh = useStableCallback(() => {
    loadData();
    clearSelectedNodes();
  });
  const selectSearchResultNode = useStableCallback((hit: CalculatorAppTree) => {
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
      /** The node whose children are offered. Undefined if the choices have led to a preset. */
      currentNode,
      currentNodeChildren,
      resultNode,
      hasResult,
      /** An earlier cook to repeat. It takes precedence over the choices in the tree. */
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
      /** Loads the presets again and keeps the user's choices. */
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
