import { useEffect, useEffectEvent, useState } from 'react';
import { shallowEqual } from 'react-redux';
import type { ProbeRecord } from '@/state/device/types';

const LINKED_MS = 1000;

interface Options {
  /** Whether the cook can use a probe. */
  isOffered: boolean;
  isScanning: boolean;
  validScannedProbes: readonly ProbeRecord[];
  selectedProbe: ProbeRecord | undefined;
  onOpened: (probes: readonly ProbeRecord[]) => void;
}

/**
 * Returns the state of the card that offers probes near the oven. The card opens automatically once, but not after the
 * user has searched for a probe.
 */
export function useDetectedProbesCard(options: Options) {
  const { isOffered, isScanning, validScannedProbes: found, selectedProbe, onOpened } = options;
  const [phase, setPhase] = useState<'waiting' | 'open' | 'done'>('waiting');
  // Keep the content while the card closes. The list may be a new array with the same probes.
  const [listed, setListed] = useState(found);
  if (found.length > 0 && !shallowEqual(found, listed)) setListed(found);

  const hasFound = found.length > 0;
  const canOpen = phase === 'waiting' && isOffered && isScanning && hasFound && !selectedProbe;
  if (canOpen) setPhase('open');
  if (phase === 'open' && !hasFound) setPhase('done');

  const isOpen = phase === 'open' && isOffered;
  const notifyOpened = useEffectEvent(() => onOpened(found));
  useEffect(() => {
    if (isOpen) notifyOpened();
  }, [isOpen]);

  const isLinked = phase === 'open' && !!selectedProbe;
  useEffect(() => {
    if (!isLinked) return;
    const timer = setTimeout(() => setPhase('done'), LINKED_MS);
    return () => clearTimeout(timer);
  }, [isLinked]);

  return {
    isOpen,
    isLinked,
    probes: listed,
    close: () => setPhase('done'),
    /** Keeps the card from opening. Call this when the user searches for a probe elsewhere. */
    keepClosed: () => setPhase((last) => (last === 'waiting' ? 'done' : last)),
  };
}
