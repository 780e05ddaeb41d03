import { useState } from 'react';
import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { getProbeAddress, getProbeSession } from '@/state/process/probeCooks';
import {
  sessionDetailByDeviceIdSelector,
  sessionDetailBySessionIdSelector,
  uniqueProcessesSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

interface Link {
  /** The hub. */
  deviceId: string;
  sessionId: string | undefined;
}

/** The probe of a session, while the session runs or its summary is kept. */
export function linkedProbeSelector(state: RootState, { deviceId, sessionId }: Link): string | undefined {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (process) return process.deviceId === deviceId ? getProbeAddress(process) : undefined;
  return sessionDetailBySessionIdSelector(state, { sessionId })?.subDeviceId;
}

const joinTitle = (name: string | undefined, description: unknown) =>
  [name, description].filter(Boolean).join(' ');

interface Page {
  probeAddress: string;
  /** Shows this session, and no newer one of the probe. */
  linkedSessionId: string | undefined;
}

/** The cook that a probe's page shows: the one it is in, the one it was in a moment ago, or its last one. */
export function usePageSession({ probeAddress, linkedSessionId }: Page) {
  const process = useAppSelector((state) =>
    linkedSessionId
      ? uniqueProcessSelector(state, { processId: linkedSessionId })
      : getProbeSession(uniqueProcessesSelector(state), probeAddress),
  );
  const running = linkedSessionId ?? (process && String(process.sessionId));
  // A cook that somebody else has ended leaves nothing behind, and the page still has to say so.
  const current = { sessionId: running, title: joinTitle(process?.name, process?.description) };
  const [seen, setSeen] = useState(current);
  if (process && !shallowEqual(current, seen)) setSeen(current);
  const newest = useAppSelector((state) =>
    sessionDetailByDeviceIdSelector(state, { subDeviceId: probeAddress }),
  );
  const sessionId = running ?? seen.sessionId ?? (newest && String(newest.sessionId));
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId }));
  const title =
    (seen.sessionId === sessionId && seen.title) ||
    joinTitle(detail?.sessionName, detail?.sessionDescription);
  return { process, sessionId, detail, title };
}
