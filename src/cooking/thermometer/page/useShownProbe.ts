import { useEffect, useState } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { useCloseScreenWhen } from '@/state/hooks/useCloseScreenWhen';
import { CookConnection, cookConnectionSelector } from '@/state/process/cookConnection';
import { type CookRoute, pageProbeSelector } from './pageSession';

/**
 * How long to wait for a cook. A notification may just have started the app, and hubs report a new cook with a delay.
 */
const PATIENCE_MS = 10_000;
/** How long to wait for a cook that a link names. It began long ago, so a connected hub has already reported it. */
const NAMED_COOK_PATIENCE_MS = 3000;

/** Probe for which the screen was opened. `isOver` is true if the cook is over and nothing more is known about it. */
export function useShownProbe(route: CookRoute): { probeAddress?: string; isOver?: boolean } {
  const { deviceId, probeAddress, sessionId } = route;
  const subject = sessionId ?? probeAddress ?? '';
  const known = useAppSelector((state) => pageProbeSelector(state, route));
  // Keep the probe once it is known. The cook may end and be forgotten while the screen is open.
  const [found, setFound] = useState<{ subject: string; address: string }>();
  if (known && found?.subject !== subject) setFound({ subject, address: known });
  const address = known ?? (found?.subject === subject ? found.address : undefined);

  const isConnected = useAppSelector(
    (state) => cookConnectionSelector(state, { deviceId }) === CookConnection.Connected,
  );
  const [timeout, setTimedOut] = useState<{ subject: string; isConnected: boolean }>();
  // Don't wait if only the probe is known: its page shows the connection problem for as long as it lasts.
  const isAwaited = !address && (isConnected || !!sessionId);
  useEffect(() => {
    if (!isAwaited) return;
    const timeoutMs = isConnected && sessionId ? NAMED_COOK_PATIENCE_MS : PATIENCE_MS;
    const timer = setTimeout(() => setTimedOut({ subject, isConnected }), timeoutMs);
    return () => clearTimeout(timer);
  }, [isAwaited, isConnected, sessionId, subject]);
  const hasTimedOut = !address && timeout?.subject === subject;
  // Close this screen. The hub's page below it shows the connection problem.
  useCloseScreenWhen(hasTimedOut && !timeout.isConnected, false);

  if (address) return { probeAddress: address };
  if (hasTimedOut && timeout.isConnected) return { isOver: true };
  return sessionId ? {} : { probeAddress };
}
