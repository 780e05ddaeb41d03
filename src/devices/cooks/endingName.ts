import { getProbeTitle } from '@/devices/alerts/notices/noticeTexts';
import { probeSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

interface Cook {
  deviceId: string;
  sessionId: string;
}

/** How a question names what ends: its recipe, or its food and the hub's probe in there, or else the appliance. */
export function getEndingName(state: RootState, { deviceId, sessionId }: Cook): string {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (process?.recipeName) return process.recipeName;
  // Several steaks may cook on one hub.
  const probeTitle = getProbeTitle(probeSelector(state, { probeAddress: process?.probe_address ?? '' }));
  return [process?.name, probeTitle].filter(Boolean).join(' • ') || deviceNameSelector(state, { deviceId });
}
