import { useMemo } from 'react';
import { useAppSelector, useSlice } from '@/state/access/hooks';
import { uniqueDevicesSelector } from '@/state/device/selectors';

import * as cooks from '@/state/process/probeCooks';

type Question = Parameters<typeof cooks.hasProcess>[1];

/**
 * Nothing in the app uses it. What cooks where, across all appliances. A view that uses it is drawn with every report of a
 * cook: one that is about a single cook selects its answer with the functions of `probeCooks`.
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
