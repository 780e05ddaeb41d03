import { useEffect, useState } from 'react';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { useStable } from '@/ui/shared/useStable';
import { linkedProbeSelector } from './pageSession';

/** A person who taps a notification may have started the app with it, and the hub has still to say what it cooks. */
const LINK_PATIENCE_MS = 10_000;

export interface CookRoute {
  /** The hub. */
  deviceId: string;
  /** Links don't name it. */
  probeAddress?: string;
  sessionId?: string;
}

/** The probe that the screen was opened for. A link to a session that nobody knows leads back. */
export function useShownProbe({ deviceId, probeAddress, sessionId }: CookRoute): string | undefined {
  const { goBack, isFocused } = useAppNavigation();
  const linked = useAppSelector((state) => linkedProbeSelector(state, { deviceId, sessionId }));
  // Known once, it stays: the cook may end and be forgotten while the screen shows it.
  const [found, setFound] = useState<{ sessionId: string; address: string }>();
  if (sessionId && linked && found?.sessionId !== sessionId) setFound({ sessionId, address: linked });
  const address = found?.sessionId === sessionId ? found?.address : undefined;

  const leave = useStable(() => {
    if (isFocused()) goBack();
  });
  const isLost = !!sessionId && !address;
  const patience = probeAddress ? 0 : LINK_PATIENCE_MS;
  useEffect(() => {
    if (!isLost) return;
    const timer = setTimeout(leave, patience);
    return () => clearTimeout(timer);
  }, [isLost, patience, leave]);
  return sessionId ? address : probeAddress;
}
