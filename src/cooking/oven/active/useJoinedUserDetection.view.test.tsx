/*
 * Drives `useJoinedUserDetection` through a series of guest lists under fake timers and checks who
 * is announced after each one.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { useJoinedUserDetection } from './useJoinedUserDetection';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

test('a guest who joins a cook is announced for five seconds', () => {
  const follow = (ids?: (string | undefined)[]) => {
    const cookingUsers = ids?.map((userId) => ({ userId }));
    return () => useJoinedUserDetection({ cookingUsers }).joinedUser?.userId;
  };
  const hook = renderHook(startTestStore(), follow());
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));

  // The first known list announces nobody, so Ann is not new although the list before it was
  // undefined.
  hook.redraw(follow(['ann']));
  expect(hook.current).toBeUndefined();
  hook.redraw(follow(['ann', undefined, 'bob']));
  expect(hook.current).toBe('bob');
  wait(4000);
  hook.redraw(follow(['ann', 'cleo', 'bob']));
  expect(hook.current).toBe('cleo');
  wait(4000);
  // Bob's leaving changes the list but brings no newcomer, so Cleo's timer keeps running: 4000 +
  // 1000 ms ends it.
  hook.redraw(follow(['ann', 'cleo']));
  expect(hook.current).toBe('cleo');
  wait(1000);
  expect(hook.current).toBeUndefined();
});
