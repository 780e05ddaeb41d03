import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { calculatorNodesByPathSelector, categoryLoadSelector } from '@/state/calculator/selectors';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import {
  deviceBackendCategoryIdSelector,
  deviceManifestVersionSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { useStable } from '@/ui/shared/useStable';
import { logSelectedNodeAnalytics } from './logSelectedNodeAnalytics';
import { getNodesOnPath } from './treePaths';
import { useCalculatorSearch } from './useCalculatorSearch';

const NO_NODES: CalculatorNodes = {};

const getNodes = (nodes: CalculatorNodes, paths: readonly string[] = []): CalculatorAppTree[] =>
  paths.flatMap((path) => nodes[path] ?? []);

/** Which tree a root belongs to. A refresh brings the same one again unless there is a new one. */
export const getTree = ({ root }: CalculatorNodes) => root && (root.version ?? root);

export type CalculatorState = ReturnType<typeof useCalculatorByPath>['calculatorState'];
export type CalculatorActions = ReturnType<typeof useCalculatorByPath>['calculatorActions'];

interface Options {
  deviceId: string;
  /** Where the way begins. */
  selectedNodePath?: string;
}

/** One way through the preset tree of an appliance's category, which is loaded when it isn't there yet. */
export function useCalculatorByPath({ deviceId, selectedNodePath = '' }: Options) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const firmwareVersion = useAppSelector((state) => deviceManifestVersionSelector(state, { deviceId }));
  const deviceCategoryId = useAppSelector((state) => deviceBackendCategoryIdSelector(state, { deviceId }));
  const nodes = useAppSelector(calculatorNodesByPathSelector)[deviceCategoryId] ?? NO_NODES;
  const load = useAppSelector((state) => categoryLoadSelector(state, { deviceCategoryId }));
  const { getCalculatorData, getCalculatorNodesByPath } = useSliceActions('Calculator');
  const { searchDebounced } = useCalculatorSearch(deviceCategoryId);

  const { root } = nodes;
  const tree = getTree(nodes);
  const [walk, setWalk] = useState({ path: selectedNodePath, tree });
  // What was chosen in another tree says nothing in this one.
  if (tree && tree !== walk.tree) setWalk({ path: walk.tree ? '' : walk.path, tree });
  const setPath = (path: string) => setWalk((current) => ({ ...current, path }));
  /** Chosen as soon as its children are there. */
  const [pendingPath, setPendingPath] = useState('');

  const loadData = useStable(() => {
    getCalculatorData({ deviceCategoryId, firmwareVersion, byPath: true });
  });
  const start = useEffectEvent(() => {
    if (deviceCategoryId && !root) loadData();
  });
  // Before anything is seen: the store may still hold the failure of an earlier visit.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the category may only become known later
  useLayoutEffect(() => start(), [deviceCategoryId]);
  const failure = useFailure({
    isLoading: !root && !!load?.loading,
    hasFailed: !root && !!load?.error,
    load: loadData,
  });
  // The phone's own presets did, for want of a network. Others would disturb somebody who is choosing.
  const askAgain = useStable(() => {
    if (root && load?.error) loadData();
  });
  useEffect(() => askAgain, [askAgain]);
  const isThere = !!root;
  const logStart = useEffectEvent(() => {
    const node = nodes[selectedNodePath];
    if (node) logSelectedNodeAnalytics(node, modelNumber);
  });
  useEffect(() => {
    if (isThere) logStart();
  }, [isThere]);

  function open(path: string) {
    const node = nodes[path];
    if (node && node !== root) logSelectedNodeAnalytics(node, modelNumber);
    setPath(path);
    setPendingPath('');
  }
  const openPending = useEffectEvent(() => {
    if (pendingPath) open(pendingPath);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever has come, it is all that there is for now
  useEffect(() => openPending(), [nodes]);

  const { selectedNodes, currentNode, currentNodeChildren, resultNode } = useMemo(() => {
    const chosen = getNodesOnPath(walk.path, nodes).flatMap((node) => node ?? []);
    const last = chosen.at(-1) ?? nodes.root;
    const children = getNodes(nodes, last?.children);
    const result = children[0]?.node_type === 'external' ? children[0] : undefined;
    return {
      selectedNodes: chosen,
      currentNode: result ? undefined : last,
      currentNodeChildren: result ? [] : children,
      resultNode: result,
    };
  }, [nodes, walk.path]);

  const selectNode = useStable((path: string) => {
    const missing = (nodes[path]?.children ?? []).filter((child) => !nodes[child]);
    if (missing.length === 0) return open(path);
    setPendingPath(path);
    getCalculatorNodesByPath({ deviceCategoryId, paths: missing });
  });
  /** Takes a choice back with all that followed; of a preset, the choice that led to it. */
  const unselectNode = useStable((path: string) => {
    const index = selectedNodes.findIndex((node) => node.path === path);
    setPath(selectedNodes.slice(0, index < 0 ? -1 : index).at(-1)?.path ?? '');
    setPendingPath('');
  });
  const clearSelectedNodes = useStable(() => setPath(''));
  const [hasAsked, setAsked] = useState(false);
  const refresh = useStable(() => {
    setAsked(true);
    loadData();
    clearSelectedNodes();
  });

  const isLoading = !root && !failure;
  const isRefreshing = hasAsked && !!load?.loading;
  const calculatorState = useMemo(
    () => ({
      nodes,
      selectedNodes,
      /** Whose children are offered; none when the way has ended at a preset. */
      currentNode,
      currentNodeChildren,
      resultNode,
      isLoading,
      isLoadingNodes: !!pendingPath,
      isRefreshing,
    }),
    [
      nodes,
      selectedNodes,
      currentNode,
      currentNodeChildren,
      resultNode,
      isLoading,
      pendingPath,
      isRefreshing,
    ],
  );
  const calculatorActions = useMemo(
    () => ({ selectNode, unselectNode, clearSelectedNodes, refresh, search: searchDebounced }),
    [selectNode, unselectNode, clearSelectedNodes, refresh, searchDebounced],
  );
  return {
    calculatorState,
    calculatorActions,
    /** There are no presets, not even the phone's own. */
    failure,
  };
}
