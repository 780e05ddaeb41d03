import { useEffect, useEffectEvent, useState } from 'react';
import { shallowEqual } from 'react-redux';
import type { ProbeRecord } from '@/state/device/types';

const LINKED_MS = 1000;

interface Options {
  /** The cook can have a probe. */
  isOffered: boolean;
  isScanning: boolean;
  validScannedProbes: readonly ProbeRecord[];
  selectedProbe: ProbeRecord | undefined;
  onOpened: (probes: readonly ProbeRecord[]) => void;
}

/** Offers the probes near the oven by a card, which opens by itself once, and never after the person has looked for one. */
export function useDetectedProbes(options: Options) {
  const { isOffered, isScanning, validScannedProbes: found, selectedProbe, onOpened } = options;
  const [phase, setPhase] = useState<'waiting' | 'open' | 'done'>('waiting');
  // A card that goes keeps what it showed. The list may be a new one with the same probes each time.
  const [listed, setListed] = useState(found);
  if (found.length > 0 && !shallowEqual(found, listed)) setListed(found);

  const hasFound = found.length > 0;
  const canOpen = phase === 'waiting' && isOffered && isScanning && hasFound && !selectedProbe;
  if (canOpen) setPhase('open');
  if (phase === 'open' && !hasFound) setPhase('done');

  const isOpen = phase === 'open' && isOffered;
  const tellOpened = useEffectEvent(() => onOpened(found));
  useEffect(() => {
    if (isOpen) tellOpened();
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
    /** The person looks for a probe without the card. */
    keepClosed: () => setPhase((last) => (last === 'waiting' ? 'done' : last)),
  };
}
