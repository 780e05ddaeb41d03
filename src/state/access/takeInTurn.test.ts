import { type Buffer, buffers } from 'redux-saga';
import { take } from 'typed-redux-saga';
import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { takeInTurn } from './takeInTurn';

test('handles one action after the other, and drops the waiting ones when the worker ends', () => {
  const handled: string[] = [];
  const waiting: Buffer<{ type: string; name: string }> = buffers.expanding();
  const { dispatch, run } = startTestStore();
  const report = (name: string) => dispatch({ type: 'report', name });
  const worker = run(() =>
    takeInTurn(
      'report',
      function* ({ name }) {
        handled.push(name);
        yield* take('done');
      },
      waiting,
    ),
  );
  report('first');
  report('second');
  expect(handled).toEqual(['first']);
  dispatch({ type: 'done' });
  expect(handled).toEqual(['first', 'second']);
  worker.cancel();
  report('late');
  expect(waiting.isEmpty()).toBe(true);
});
