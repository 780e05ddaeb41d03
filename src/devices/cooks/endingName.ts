import { getProbeTitle } from '@/devices/alerts/notices/noticeTexts';
import { probeSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector, distinctNameSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

interface Cook {
  deviceId: string;
  sessionId: string;
}

/**
 * How a question names what ends: its recipe, or its food and the hub's probe in there, or else the appliance. That is named in any case where
 * the user has several of its kind.
 */
export function getEndingName(state: RootState, { deviceId, sessionId }: Cook): string {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  // Several steaks may cook on one hub.
  const probeTitle = getProbeTitle(probeSelector(state, { probeAddress: process?.probe_address ?? '' }));
  const food = process?.recipeName ? [process.recipeName] : [process?.name, probeTitle];
  const names = [...food, distinctNameSelector(state, { deviceId })].filter(Boolean);
  return names.join(' • ') || deviceNameSelector(state, { deviceId });
}
