import type { SessionId } from '@/state/device/cookReports';
import type { ApplianceUpdate } from './types';

/** The session ids, as texts, of all that an appliance cooks. Nothing when the report is about something else. */
export function listCooks({
  sessions,
  device,
}: Pick<ApplianceUpdate, 'sessions' | 'device'>): string[] | undefined {
  if (!sessions && !device?.state && !device?.device_state) return undefined;
  const cooks: { session_id?: SessionId }[] = sessions ?? device?.cooking_sessions ?? [device?.state ?? {}];
  return cooks.map(({ session_id }) => String(session_id));
}
