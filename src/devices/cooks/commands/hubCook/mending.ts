import { call, type SagaGenerator } from 'typed-redux-saga';
import type { HubCook } from './hubWord';

/** By cook, when its hub has the alerts that the phone gives it anew by itself. */
const underway = new Map<string, Promise<void>>();

export function* mendAlerts<Fate>(
  { sessionId }: HubCook,
  mend: () => SagaGenerator<Fate>,
): SagaGenerator<Fate> {
  let end = () => {};
  const isOver = new Promise<void>((resolve) => {
    end = resolve;
  });
  underway.set(sessionId, isOver);
  try {
    return yield* mend();
  } finally {
    underway.delete(sessionId);
    end();
  }
}

export const awaitMending = ({ sessionId }: HubCook) => call(() => underway.get(sessionId));
