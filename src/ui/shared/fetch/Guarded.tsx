import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { monotonicClock } from '@/platform/monotonicClock';
import { ErrorBoundary } from './ErrorBoundary';

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 60_000;
/** What fails after so long fails for another reason than the last time. */
const SOUND_MS = 60_000;

interface Attempt {
  id: number;
  /** How many have failed in a row before it. */
  failures: number;
  begunAt: number;
}

interface GuardedProps {
  /** What stands in the place of children that can't be drawn. */
  drawFailure?: (tryAgain: () => void) => ReactNode;
  children: ReactNode;
}

/**
 * Children that can't be drawn go alone, and come back by themselves: it mostly was one odd report or answer, and a person with
 * something on the stove still needs the rest.
 */
export function Guarded({ drawFailure, children }: GuardedProps) {
  const [attempt, setAttempt] = useState<Attempt>(() => ({
    id: 0,
    failures: 0,
    begunAt: monotonicClock.now(),
  }));
  const tryAgain = useCallback((failures: number) => {
    setAttempt(({ id }) => ({ id: id + 1, failures, begunAt: monotonicClock.now() }));
  }, []);
  return (
    <ErrorBoundary
      key={attempt.id}
      isKnown={attempt.failures > 0}
      fallback={<Failure attempt={attempt} onTryAgain={tryAgain} draw={drawFailure} />}
    >
      {children}
    </ErrorBoundary>
  );
}

interface FailureProps {
  attempt: Attempt;
  onTryAgain: (failures: number) => void;
  draw: GuardedProps['drawFailure'];
}

function Failure({ attempt: { failures, begunAt }, onTryAgain, draw }: FailureProps) {
  const [before] = useState(() => (monotonicClock.now() - begunAt < SOUND_MS ? failures : 0));
  const tryAgain = useCallback(() => onTryAgain(before + 1), [before, onTryAgain]);
  useEffect(() => {
    const timer = setTimeout(tryAgain, Math.min(FIRST_PAUSE_MS * 2 ** before, LONGEST_PAUSE_MS));
    return () => clearTimeout(timer);
  }, [before, tryAgain]);
  return draw?.(tryAgain);
}
