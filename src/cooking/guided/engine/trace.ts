import type { SagaGenerator } from 'typed-redux-saga';
import { finishSpan, startSpan } from '@/platform/crashReporting';
import type { SpanOptions } from '@/platform/crashReporting/types';

/** Measures how long some work takes, and whether it fails. */
export function* traceWork<Result>(
  name: string,
  attributes: SpanOptions['attributes'],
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
