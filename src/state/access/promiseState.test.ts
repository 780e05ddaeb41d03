/*
 * Applies each phase to a record with old data and an old error, and checks what is replaced and
 * what stays.
 */
import { expect, test } from 'vitest';
import { promiseReducer, type RequestPhase } from './promiseState';

// A falsy success payload is stored as an empty object, so `data` is truthy after each success. A
// failure without a payload leaves `error` undefined, whereas a reset sets it to null.
test.each<[RequestPhase, unknown, object]>([
  ['loading', 'request', { loading: true, data: null, error: null }],
  ['success', ['probe'], { loading: false, data: ['probe'], error: null }],
  ['success', undefined, { loading: false, data: {}, error: null }],
  ['success', false, { loading: false, data: {}, error: null }],
  ['failed', { code: 7 }, { loading: false, data: null, error: { code: 7 } }],
  ['failed', undefined, { loading: false, data: null, error: undefined }],
  ['reset', 'ignored', { loading: false, data: null, error: null }],
])('records the phase %s with the payload %j', (phase, payload, expected) => {
  // No phase sets `startedAt` or `other`, so both must survive.
  const before = { other: 1, scanState: { loading: false, data: 'old', error: 'old', startedAt: 5 } };
  const after = promiseReducer(before, { type: 'SCAN', payload }, 'scanState', phase);
  expect(after).toEqual({ other: 1, scanState: { ...expected, startedAt: 5 } });
  expect(before.scanState.data).toBe('old');
});
