import { useLayoutEffect } from 'react';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getModelNumber } from '@/history/records/cardTexts';
import type { CookRecord } from '@/history/records/historyData';
import { createSelector } from '@/state/access/createSelector';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { calculatorTypeDataSelector, deviceCategoryNodesSelector } from '@/state/calculator/selectors';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { deviceModelsCategoryIdSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

const NO_IDS: readonly string[] = [];

export const nodesSelector = (state: RootState) => state.Calculator.calculatorNodes;

export const nodeSelector = (
  state: RootState,
  { nodeId = '' }: { nodeId: string | undefined },
): CalculatorAppTree | undefined => nodesSelector(state)[nodeId];

/** Returns the nodes of the preset tree with these IDs, in the same order. Nodes that aren't loaded are left out. */
export const nodeArraySelector = createSelector(
  [
    nodesSelector,
    (_: RootState, { nodeIds = NO_IDS }: { nodeIds: readonly string[] | undefined }) => nodeIds,
  ],
  (nodes, nodeIds) => nodeIds.flatMap((id) => nodes[id] ?? []),
);

/** Loads the preset that a past cook was started from. The cook's record contains the preset's path or its node IDs. */
export function usePresetNodes(record: CookRecord) {
  const { type, data } = record;
  const { preset, result_node_id: resultId, selected_node_ids: selectedIds = NO_IDS } = data;
  const modelNumber = getModelNumber(record);
  const { getCalculatorNodes, getCalculatorNodesByPath, getCalculatorData } = useSliceActions('Calculator');
  const isPresetCook = type === COOKING_CATEGORY.CALCULATOR;

  const deviceCategoryId = useAppSelector((state) => deviceModelsCategoryIdSelector(state, { modelNumber }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the screen opens, and again once the category is known
  useLayoutEffect(() => {
    if (!isPresetCook) return;
    const state = getStore().getState();
    if (nodeArraySelector(state, { nodeIds: selectedIds }).length < selectedIds.length) {
      getCalculatorNodes({ nodeIds: [...selectedIds], levels: 3 });
    }
    if (resultId && !nodeSelector(state, { nodeId: resultId })) getCalculatorNodes({ nodeIds: [resultId] });
    if (!deviceCategoryId) return;
    if (resultId && !calculatorTypeDataSelector(state)?.[deviceCategoryId]) {
      getCalculatorData({ deviceCategoryId });
    }
    if (preset && thermometerTypes.includes(modelNumber)) {
      const { path, version, calculator_type } = preset;
      if (deviceCategoryNodesSelector(state, { modelNumber })?.[path]) return;
      getCalculatorNodesByPath({
        deviceCategoryId,
        paths: [path],
        version,
        calculatorType: calculator_type,
      });
    }
  }, [deviceCategoryId]);

  const selectedNodes = useAppSelector((state) => nodeArraySelector(state, { nodeIds: selectedIds }));
  const resultNode = useAppSelector((state) => nodeSelector(state, { nodeId: resultId }));
  return {
    selectedNodes,
    /**
     * Result node of the cook's preset. To repeat the cook, the user goes through this preset's steps again. Undefined
     * if the cook wasn't started from a preset.
     */
    resultNode: isPresetCook ? resultNode : undefined,
    isComplete: selectedNodes.length === selectedIds.length,
  };
}
