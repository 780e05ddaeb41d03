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
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';

/** Which cook a page is opened for: a session, else what a probe cooks, or has cooked last. */
export interface CookRoute {
  /** The hub. */
  deviceId: string;
  /** Links don't name it. */
  probeAddress?: string;
  sessionId?: string;
}

/** A page's cook, while it runs. */
export const pageCookSelector = (
  state: RootState,
  { probeAddress = '', sessionId }: Omit<CookRoute, 'deviceId'>,
): CookProcess | undefined =>
  sessionId
    ? uniqueProcessSelector(state, { processId: sessionId })
    : getProbeSession(uniqueProcessesSelector(state), probeAddress);

/** The probe of a page's cook, while that runs or something is known of its end. */
export function knownProbeSelector(state: RootState, route: CookRoute): string | undefined {
  const { deviceId, probeAddress, sessionId } = route;
  const process = pageCookSelector(state, route);
  if (probeAddress && !sessionId) {
    const last = sessionDetailByDeviceIdSelector(state, { subDeviceId: probeAddress });
    return process || last ? probeAddress : undefined;
  }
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
    pageCookSelector(state, { probeAddress, sessionId: linkedSessionId }),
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
