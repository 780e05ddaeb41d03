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
 * Returns the name of a cook for the question whether to end it: the recipe, or the food and its probe. If the user has
 * several appliances of this kind, the appliance's name is added. If nothing else is known, only the appliance's name
 * is returned.
 */
export function getNameForEndPrompt(state: RootState, { deviceId, sessionId }: Cook): string {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  // Include the probe's name, to tell apart several steaks on one hub.
  const probeTitle = getProbeTitle(probeSelector(state, { probeAddress: process?.probe_address ?? '' }));
  const food = process?.recipeName ? [process.recipeName] : [process?.name, probeTitle];
  const names = [...food, distinctNameSelector(state, { deviceId })].filter(Boolean);
  return names.join(' • ') || deviceNameSelector(state, { deviceId });
}
