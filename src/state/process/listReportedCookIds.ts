import type { SessionId } from '@/state/device/cookReports';
import type { DecodedApplianceReport } from './types';

/** Ids of all cooks that an appliance reports, as strings. Undefined if the report is about something else. */
export function listReportedCookIds({
  sessions,
  device,
}: Pick<DecodedApplianceReport, 'sessions' | 'device'>): string[] | undefined {
  if (!sessions && !device?.state && !device?.device_state) return undefined;
  const cooks: { session_id?: SessionId }[] = sessions ?? device?.cooking_sessions ?? [device?.state ?? {}];
  return cooks.map(({ session_id }) => String(session_id));
}
