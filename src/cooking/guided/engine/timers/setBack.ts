import { delay, type SagaGenerator } from 'typed-redux-saga';

const LOOK_MS = 1000;
/** By less than this, phones correct their clocks themselves. */
const LEEWAY_MS = 3000;

/** How far the phone's clock is ahead of one that nobody can set. */
const readLead = () => Date.now() - performance.now();

/**
 * Waits until somebody sets the phone's clock back, and returns by how much, in ms. One that was set ahead can't be told
 * from a phone that slept.
 */
export function* awaitSetBack(): SagaGenerator<number> {
  let lead = readLead();
  while (true) {
    yield* delay(LOOK_MS);
    const setBack = lead - readLead();
    if (setBack > LEEWAY_MS) return setBack;
    lead = readLead();
  }
}
