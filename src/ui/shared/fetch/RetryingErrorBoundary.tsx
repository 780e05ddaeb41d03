import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { monotonicClock } from '@/platform/monotonicClock';
import { ErrorBoundary } from './ErrorBoundary';

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 60_000;
/** If the children worked for this time (in ms), a new error counts as the first one. */
const STABLE_AFTER_MS = 60_000;

interface Attempt {
  id: number;
  /** Number of consecutive failures before this attempt. */
  failures: number;
  startedAt: number;
}

interface RetryingErrorBoundaryProps {
  /** Returns the view that replaces the children after an error. */
  renderFailure?: (tryAgain: () => void) => ReactNode;
  children: ReactNode;
}

/**
 * Keeps a rendering error in the children from affecting the rest of the page. Renders the children again after growing
 * pauses. Most errors come from a single invalid report or response, and users who are cooking still need the rest of
 * the page.
 */
export function RetryingErrorBoundary({ renderFailure, children }: RetryingErrorBoundaryProps) {
  const [attempt, setAttempt] = useState<Attempt>(() => ({
    id: 0,
    failures: 0,
    startedAt: monotonicClock.now(),
  }));
  const tryAgain = useCallback((failures: number) => {
    setAttempt(({ id }) => ({ id: id + 1, failures, startedAt: monotonicClock.now() }));
  }, []);
  return (
    <ErrorBoundary
      key={attempt.id}
      isAlreadyReported={attempt.failures > 0}
      fallback={<Failure attempt={attempt} onTryAgain={tryAgain} renderFailure={renderFailure} />}
    >
      {children}
    </ErrorBoundary>
  );
}

interface FailureProps {
  attempt: Attempt;
  onTryAgain: (failures: number) => void;
  renderFailure: RetryingErrorBoundaryProps['renderFailure'];
}

function Failure({ attempt: { failures, startedAt }, onTryAgain, renderFailure }: FailureProps) {
  const [before] = useState(() => (monotonicClock.now() - startedAt < STABLE_AFTER_MS ? failures : 0));
  const tryAgain = useCallback(() => onTryAgain(before + 1), [before, onTryAgain]);
  useEffect(() => {
    const timer = setTimeout(tryAgain, Math.min(FIRST_PAUSE_MS * 2 ** before, LONGEST_PAUSE_MS));
    return () => clearTimeout(timer);
  }, [before, tryAgain]);
  return renderFailure?.(tryAgain);
}
