import type { RootState } from '@/state/slices';

/**
 * The start of thermometer cooks from a preset. Each phase makes a new record, so a worker that clears its
 * failure after a while first looks whether this is still the record it left: a newer start has its own.
 */
export const calculatorSetStateSelector = (state: RootState) => state.Calculator.calculatorSetState;
