import type { SagaGenerator } from 'typed-redux-saga';
import { finishSpan, startSpan } from '@/platform/crashReporting';
import type { SpanStart } from '@/platform/crashReporting/types';

/** Measures how long some work takes, and whether it fails. */
export function* traced<Result>(
  name: string,
  attributes: SpanStart['attributes'],
  work: SagaGenerator<Result>,
): SagaGenerator<Result> {
  const span = startSpan({ op: 'guidedCooking', name, attributes });
  let failure: unknown;
  try {
    return yield* work;
  } catch (error) {
    failure = error;
    throw error;
  } finally {
    // This also runs if the worker is cancelled.
    finishSpan(span, failure);
  }
}
