import { deviceModelsCategoryIdSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import type { CalculatorNodes } from './types';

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
