import { deviceBackendCategoryIdSelector, deviceModelsCategoryIdSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import type { CalculatorNodes } from './types';

const NO_PATHS: readonly string[] = [];

/** Versions of the preset trees that the calculator service offers, keyed by appliance category id. */
export const calculatorTypeDataSelector = (state: RootState) => state.Calculator.calculatorTypeState.data;

export const calculatorNodesByPathSelector = (state: RootState) => state.Calculator.calculatorNodesByPath;

/** State of the latest load of the category's presets. Undefined before the first load. */
export const categoryLoadSelector = (state: RootState, props: { deviceCategoryId: string }) =>
  state.Calculator.categoryLoads[props.deviceCategoryId];

export const doNotShowAgainSelector = (state: RootState, name: string): boolean =>
  state.Calculator.promptsDoNotShowAgain[name] ?? false;

/**
 * State of the latest attempt to start thermometer cooks from a preset. Each phase creates a new object. To clear an
 * old failure, first check that the state is still the same object: otherwise the state of a newer attempt would be
 * cleared.
 */
export const presetStartStateSelector = (state: RootState) => state.Calculator.calculatorSetState;

/** The preset tree of a model's category, by path. */
export const deviceCategoryNodesSelector = (
  state: RootState,
  props: { modelNumber: string | undefined },
): CalculatorNodes | undefined =>
  state.Calculator.calculatorNodesByPath[deviceModelsCategoryIdSelector(state, props)];

/** Paths of the foods that are offered to users with few cooks so far. */
export const treeQuickPicksSelector = (
  state: RootState,
  props: { deviceId: string | undefined },
): readonly string[] => {
  const type = calculatorTypeDataSelector(state)?.[deviceBackendCategoryIdSelector(state, props)];
  return type?.versions?.[0]?.tree_quick_picks ?? NO_PATHS;
};
