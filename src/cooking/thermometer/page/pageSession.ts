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

/** Cook for which a page is opened: a certain session or, without `sessionId`, the probe's current or last cook. */
export interface CookRoute {
  deviceId: string;
  /** Undefined if a link has opened the page. */
  probeAddress?: string;
  sessionId?: string;
}

/** The page's cook. Undefined when it isn't running. */
export const pageCookSelector = (
  state: RootState,
  { probeAddress = '', sessionId }: Omit<CookRoute, 'deviceId'>,
): CookProcess | undefined =>
  sessionId
    ? uniqueProcessSelector(state, { processId: sessionId })
    : getProbeSession(uniqueProcessesSelector(state), probeAddress);

/** Probe of the page's cook. Undefined unless the cook is running or its end is known. */
export function pageProbeSelector(state: RootState, route: CookRoute): string | undefined {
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
  /** If set, the page only shows this session, not a newer one of the probe. */
  linkedSessionId: string | undefined;
}

/**
 * Returns the cook that a probe's page shows: the running cook, the cook that has just ended, or the probe's last cook.
 */
export function usePageSession({ probeAddress, linkedSessionId }: Page) {
  const process = useAppSelector((state) =>
    pageCookSelector(state, { probeAddress, sessionId: linkedSessionId }),
  );
  const running = linkedSessionId ?? (process && String(process.sessionId));
  // Remember the cook's id and title. If another user ends the cook, its record is removed, but the page must still say
  // that the cook was ended.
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
