import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { calculatorNodesByPathSelector, categoryLoadSelector } from '@/state/calculator/selectors';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import {
  deviceBackendCategoryIdSelector,
  deviceManifestVersionSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { logSelectedNodeAnalytics } from './logSelectedNodeAnalytics';
import { getNodesOnPath } from './treePaths';
import { useCalculatorSearch } from './useCalculatorSearch';

const NO_NODES: CalculatorNodes = {};

const getNodes = (nodes: CalculatorNodes, paths: readonly string[] = []): CalculatorAppTree[] =>
  paths.flatMap((path) => nodes[path] ?? []);

/**
 * Returns the version of a tree or, if it has none, its root node. The tree counts as unchanged as long as this value
 * is the same.
 */
export const getTreeVersion = ({ root }: CalculatorNodes) => root && (root.version ?? root);

export type CalculatorState = ReturnType<typeof useCalculatorByPath>['calculatorState'];
export type CalculatorActions = ReturnType<typeof useCalculatorByPath>['calculatorActions'];

interface Options {
  deviceId: string;
  /** Path of the node where the user starts. */
  selectedNodePath?: string;
}

/** Keeps the user's position in an appliance's preset tree, and loads the tree if it is missing. */
export function useCalculatorByPath({ deviceId, selectedNodePath = '' }: Options) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const firmwareVersion = useAppSelector((state) => deviceManifestVersionSelector(state, { deviceId }));
  const deviceCategoryId = useAppSelector((state) => deviceBackendCategoryIdSelector(state, { deviceId }));
  const nodes = useAppSelector(calculatorNodesByPathSelector)[deviceCategoryId] ?? NO_NODES;
  const load = useAppSelector((state) => categoryLoadSelector(state, { deviceCategoryId }));
  const { getCalculatorData, getCalculatorNodesByPath } = useSliceActions('Calculator');
  const { searchDebounced } = useCalculatorSearch(deviceCategoryId);

  const { root } = nodes;
  const treeVersion = getTreeVersion(nodes);
  const [position, setPosition] = useState({ path: selectedNodePath, treeVersion });
  // If there is a new tree, forget the choices in the old one.
  if (treeVersion && treeVersion !== position.treeVersion)
    setPosition({ path: position.treeVersion ? '' : position.path, treeVersion });
  const setPath = (path: string) => setPosition((current) => ({ ...current, path }));
  /** Path of a choice that opens as soon as its children are loaded. */
  const [pendingPath, setPendingPath] = useState('');

  const loadData = useStableCallback(() => {
    getCalculatorData({ deviceCategoryId, firmwareVersion, byPath: true });
  });
  const start = useEffectEvent(() => {
    if (deviceCategoryId && !root) loadData();
  });
  // Start loading before the first paint. Otherwise an earlier error in the store would be shown for a moment.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again once the category is known
  useLayoutEffect(() => start(), [deviceCategoryId]);
  const failure = useRetryOnFailure({
    isLoading: !root && !!load?.loading,
    hasFailed: !root && !!load?.error,
    load: loadData,
  });
  // Load the presets again when the user leaves, if loading has failed and the phone's stored presets are shown. Doing
  // this earlier would reset the user's choices.
  const retryLoading = useStableCallback(() => {
    if (root && load?.error) loadData();
  });
  useEffect(() => retryLoading, [retryLoading]);
  const isLoaded = !!root;
  const logStart = useEffectEvent(() => {
    const node = nodes[selectedNodePath];
    if (node) logSelectedNodeAnalytics(node, modelNumber);
  });
  useEffect(() => {
    if (isLoaded) logStart();
  }, [isLoaded]);

  function open(path: string) {
    const node = nodes[path];
    if (node && node !== root) logSelectedNodeAnalytics(node, modelNumber);
    setPath(path);
    setPendingPath('');
  }
  const openPending = useEffectEvent(() => {
    if (pendingPath) open(pendingPath);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever nodes have loaded
  useEffect(() => openPending(), [nodes]);

  const { selectedNodes, currentNode, currentNodeChildren, resultNode } = useMemo(() => {
    const chosen = getNodesOnPath(position.path, nodes).flatMap((node) => node ?? []);
    const last = chosen.at(-1) ?? nodes.root;
    const children = getNodes(nodes, last?.children);
    const result = children[0]?.node_type === 'external' ? children[0] : undefined;
    return {
      selectedNodes: chosen,
      currentNode: result ? undefined : last,
      currentNodeChildren: result ? [] : children,
      resultNode: result,
    };
  }, [nodes, position.path]);

  const selectNode = useStableCallback((path: string) => {
    const missing = (nodes[path]?.children ?? []).filter((child) => !nodes[child]);
    if (missing.length === 0) return open(path);
    setPendingPath(path);
    getCalculatorNodesByPath({ deviceCategoryId, paths: missing });
  });
  /** Reverts a choice and all later ones. If a preset is open, reverts the choice that led to it. */
  const unselectNode = useStableCallback((path: string) => {
    const index = selectedNodes.findIndex((node) => node.path === path);
    setPath(selectedNodes.slice(0, index < 0 ? -1 : index).at(-1)?.path ?? '');
    setPendingPath('');
  });
  const clearSelectedNodes = useStableCallback(() => setPath(''));
  const [hasRequested, setRequested] = useState(false);
  const refresh = useStableCallback(() => {
    setRequested(true);
    loadData();
    clearSelectedNodes();
  });

  const isLoading = !root && !failure;
  const isRefreshing = hasRequested && !!load?.loading;
  const calculatorState = useMemo(
    () => ({
      nodes,
      selectedNodes,
      /** The node whose children the user can choose from. Undefined if a preset is open. */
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
    /** Set if there are no presets at all, not even stored ones. */
    failure,
  };
}
