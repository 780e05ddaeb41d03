import { act } from 'react';
import { expect, test } from 'vitest';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { useNextPage } from './useNextPage';

/** A list whose next pages are answered by the test. */
function openList() {
  const requests: PromiseWithResolvers<void>[] = [];
  const ask = () => {
    const request = Promise.withResolvers<void>();
    requests.push(request);
    return request.promise;
  };
  const next = drawHook(startTestStore(), () => useNextPage('first list', ask));
  return { next, ask, requests, load: () => act(async () => void next.current.load()) };
}

test('a list has one next page at a time, and tells of the one that failed until it comes', async () => {
  const { next, requests, load } = openList();
  await load();
  await load();
  expect(requests).toHaveLength(1);
  expect(next.current).toMatchObject({ isLoading: true, hasFailed: false });
  await act(async () => requests[0]?.reject(new Error('No')));
  expect(next.current).toMatchObject({ isLoading: false, hasFailed: true });

  await load();
  await act(async () => requests[1]?.resolve());
  expect(next.current).toMatchObject({ isLoading: false, hasFailed: false });
});

test('the failure of a page says nothing about another list, nor about one that has come to its end', async () => {
  const { next, ask, requests, load } = openList();
  await load();
  await act(async () => requests[0]?.reject(new Error('No')));
  next.redraw(() => useNextPage('first list', undefined));
  expect(next.current.hasFailed).toBe(false);
  next.redraw(() => useNextPage('in another order', ask));
  expect(next.current.hasFailed).toBe(false);
});
