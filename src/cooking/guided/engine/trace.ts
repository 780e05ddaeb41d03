import type { SagaGenerator } from 'typed-redux-saga';
import { finishSpan, startSpan } from '@/platform/crashReporting';
import type { SpanStart } from '@/platform/crashReporting/types';

/** Measures how long a piece of work takes, and whether it fails. */
export function* traced<Result>(
  name: string,
  attributes: SpanStart['attributes'],
  work: SagaGenerator<Result>,
): SagaGenerator<Result> {
  const span = startSpan({ op: 'guidedCooking', name, attributes });
  try {
    const result = yield* work;
    finishSpan(span);
    return result;
  } catch (error) {
    finishSpan(span, error);
    throw error;
  }
}
