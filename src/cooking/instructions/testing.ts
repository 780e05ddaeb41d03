import type { PreparationStep } from './preparation';

interface Preparation {
  steps: PreparationStep[];
  tip?: string;
}

export const sessionId = 'rice';

/** A cooker's cook that was started from a calculation, with what the app has of its preparation. */
export function describeCook(preparation?: Preparation, checkedSteps?: Record<string, boolean>) {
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
