/*
 * Builds a partial store state whose ids form a chain: the cooker's session id leads to its
 * process and instructions, and their resultNodeId leads to the calculator node with the steps.
 */
import type { PreparationStep } from './preparation';

interface Preparation {
  steps: PreparationStep[];
  tip?: string;
}

export const sessionId = 'rice';

/** Returns a state with a cooker's cook that was started from a preset, and its preparation steps. */
export function createPreparationState(preparation?: Preparation, checkedSteps?: Record<string, boolean>) {
  // The instructions below have no preset path, so the selectors take `steps` from these results,
  // not `pre_cook_instructions`.
  const node = { node_id: 'result', name: 'results', data: { results: { ...preparation } } };
  return {
    Device: {
      uniqueDevices: {
        cooker: {
          device_id: 'cooker',
          device: { model_number: 'TP21-6-WIFI', device_name: 'Big pot' },
          state: { session_id: sessionId },
        },
      },
    },
    Process: {
      uniqueProcesses: { [sessionId]: { sessionId, deviceId: 'cooker' } },
      uniqueProcessesInstructions: { [sessionId]: { resultNodeId: 'result', checkedSteps } },
    },
    Calculator: { calculatorNodes: preparation ? { result: node } : {} },
  };
}
