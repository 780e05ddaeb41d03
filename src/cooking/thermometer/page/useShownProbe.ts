import { useEffect, useState } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { useLeaving } from '@/state/hooks/useLeaving';
import { CookLink, cookLinkSelector } from '@/state/process/heard';
import { type CookRoute, knownProbeSelector } from './pageSession';

/** A person who taps a notification may have started the app with it, and a hub tells of a new cook a moment after its start. */
const PATIENCE_MS = 10_000;
/** What a link names has begun long since, and a hub that is heard has told of it by then. */
const NAMED_COOK_PATIENCE_MS = 3000;

/** The probe that the screen was opened for, or that its cook is over and nobody knows more of it. */
export function useShownProbe(route: CookRoute): { probeAddress?: string; isOver?: boolean } {
  const { deviceId, probeAddress, sessionId } = route;
  const subject = sessionId ?? probeAddress ?? '';
  const known = useAppSelector((state) => knownProbeSelector(state, route));
  // Known once, it stays: the cook may end and be forgotten while the screen shows it.
  const [found, setFound] = useState<{ subject: string; address: string }>();
  if (known && found?.subject !== subject) setFound({ subject, address: known });
  const address = known ?? (found?.subject === subject ? found.address : undefined);

  const isHeard = useAppSelector((state) => cookLinkSelector(state, { deviceId }) === CookLink.Heard);
  const [givenUp, setGivenUp] = useState<{ subject: string; isHeard: boolean }>();
  // Where only the probe is known, its page says who is lost, for as long as it takes.
  const isAwaited = !address && (isHeard || !!sessionId);
  useEffect(() => {
    if (!isAwaited) return;
    const patience = isHeard && sessionId ? NAMED_COOK_PATIENCE_MS : PATIENCE_MS;
    const timer = setTimeout(() => setGivenUp({ subject, isHeard }), patience);
    return () => clearTimeout(timer);
  }, [isAwaited, isHeard, sessionId, subject]);
  const isGivenUp = !address && givenUp?.subject === subject;
  // Below this page the hub's own says who is lost.
  useLeaving(isGivenUp && !givenUp.isHeard, false);

  if (address) return { probeAddress: address };
  if (isGivenUp && givenUp.isHeard) return { isOver: true };
  return sessionId ? {} : { probeAddress };
}
