import { deviceBackendCategoryIdSelector, deviceModelsCategoryIdSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import type { CalculatorNodes } from './types';

const NO_PATHS: readonly string[] = [];

/** What the calculator service offers, by appliance category id. */
export const calculatorTypeDataSelector = (state: RootState) => state.Calculator.calculatorTypeState.data;

export const calculatorNodesByPathSelector = (state: RootState) => state.Calculator.calculatorNodesByPath;

/** Nothing before the first load of the category. */
export const categoryLoadSelector = (state: RootState, props: { deviceCategoryId: string }) =>
  state.Calculator.categoryLoads[props.deviceCategoryId];

/** Whether the user has switched a prompt off. */
export const doNotShowAgainSelector = (state: RootState, name: string): boolean =>
  state.Calculator.promptsDoNotShowAgain[name] ?? false;

/**
 * The start of thermometer cooks from a preset. Each phase makes a new record, so a worker that clears its
 * failure after a while first looks whether this is still the record it left: a newer start has its own.
 */
export const calculatorSetStateSelector = (state: RootState) => state.Calculator.calculatorSetState;

/** The preset tree of a model's category, by path. */
export const deviceCategoryNodesSelector = (
  state: RootState,
  props: { modelNumber: string | undefined },
): CalculatorNodes | undefined =>
  state.Calculator.calculatorNodesByPath[deviceModelsCategoryIdSelector(state, props)];

/** The foods that are offered to somebody who has cooked little. */
export const treeQuickPicksSelector = (
  state: RootState,
  props: { deviceId: string | undefined },
): readonly string[] => {
  const type = calculatorTypeDataSelector(state)?.[deviceBackendCategoryIdSelector(state, props)];
  return type?.versions?.[0]?.tree_quick_picks ?? NO_PATHS;
};
