import { deviceCategoryNodesSelector } from '@/state/calculator/selectors';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { modelNumberSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { getSessionId } from '@/state/process/probeCooks';
import { uniqueProcessesInstructionsSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import type { PreparationStep } from './preparation';

interface Cook {
  deviceId: string;
  /** Address of the probe whose cook is selected. If undefined, the appliance's own cook is selected. */
  probeAddress: string | undefined;
}

/** Returns the id of the running cook. Empty if there is none. */
export const cookSessionIdSelector = (state: RootState, { deviceId, probeAddress }: Cook) =>
  getSessionId(
    { processes: uniqueProcessesSelector(state), devices: uniqueDevicesSelector(state) },
    { deviceId, address: probeAddress },
  );

const instructionsSelector = (state: RootState, cook: Cook) =>
  uniqueProcessesInstructionsSelector(state)[cookSessionIdSelector(state, cook)];

export const checkedStepsSelector = (state: RootState, cook: Cook) =>
  instructionsSelector(state, cook)?.checkedSteps;

interface Results {
  pre_cook_instructions?: readonly PreparationStep[];
  steps?: readonly PreparationStep[];
  tip?: string;
}

const resultsOf = (node: CalculatorAppTree | undefined): Results | undefined => node?.data?.results;

/**
 * Returns the content of the preset from which the cook was started, such as its preparation steps. Undefined until it
 * is loaded.
 */
function resultsSelector(state: RootState, cook: Cook): Results | undefined {
  const { preset, resultNodeId } = instructionsSelector(state, cook) ?? {};
  const modelNumber = modelNumberSelector(state, cook);
  if (preset?.path) return resultsOf(deviceCategoryNodesSelector(state, { modelNumber })?.[preset.path]);
  if (!resultNodeId) return undefined;
  const earlier = () =>
    state.History.cookAgainResult[modelNumber]?.find((entry) => entry.result_node_id === resultNodeId);
  return resultsOf(state.Calculator.calculatorNodes[resultNodeId] ?? earlier()?.result_node);
}

/** Returns the steps before the cook. Undefined until they are loaded, not an empty list. */
export function preparationStepsSelector(state: RootState, cook: Cook) {
  const results = resultsSelector(state, cook);
  return instructionsSelector(state, cook)?.preset?.path ? results?.pre_cook_instructions : results?.steps;
}

export const preparationTipSelector = (state: RootState, cook: Cook) => resultsSelector(state, cook)?.tip;
