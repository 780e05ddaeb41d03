import { useMemo } from 'react';
import { useAppSelector, useSlice } from '@/state/access/hooks';
import { uniqueDevicesSelector } from '@/state/device/selectors';

import * as cooks from '@/state/process/probeCooks';

type Question = Parameters<typeof cooks.hasProcess>[1];

/**
 * Nothing in the app uses this hook. It finds running cooks across all appliances. A view that uses it renders with
 * every report of any cook. For a single cook, select the result with the functions of `probeCooks` instead.
 */
export function useProcess() {
  const { sliceState: processState, sliceActions: processActions } = useSlice('Process');
  const devices = useAppSelector(uniqueDevicesSelector);
  const { uniqueProcesses: processes, uniqueProcessesInstructions: instructions } = processState;
  const answers = useMemo(() => {
    const facts = { processes, devices, instructions };
    return {
      getProbeSession: ({ address }: { address: string }) => cooks.getProbeSession(processes, address),
      getSessionDeviceByAddress: ({ address }: { address: string }) =>
        cooks.getSessionDeviceByAddress(facts, address),
      hasProcess: (question: Question) => cooks.hasProcess(facts, question),
      getProcessInstructions: (question: Question) => cooks.getProcessInstructions(facts, question),
      isProbeUsedInToafSession: (question: { address: string; deviceId: string | undefined }) =>
        cooks.isProbeUsedInToafSession(facts, question),
    };
  }, [processes, devices, instructions]);
  return { processState, processActions, ...answers };
}
