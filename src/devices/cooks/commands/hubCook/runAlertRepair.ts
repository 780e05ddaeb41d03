import { call, type SagaGenerator } from 'typed-redux-saga';
import type { HubCook } from './hubQueries';

/** Corrections of alerts that are being sent, by the cook's id. Each promise resolves when the correction is over. */
const underway = new Map<string, Promise<void>>();

export function* runAlertRepair<Outcome>(
  { sessionId }: HubCook,
  repair: () => SagaGenerator<Outcome>,
): SagaGenerator<Outcome> {
  let markOver = () => {};
  const isOver = new Promise<void>((resolve) => {
    markOver = resolve;
  });
  underway.set(sessionId, isOver);
  try {
    return yield* repair();
  } finally {
    underway.delete(sessionId);
    markOver();
  }
}

export const awaitAlertRepair = ({ sessionId }: HubCook) => call(() => underway.get(sessionId));
