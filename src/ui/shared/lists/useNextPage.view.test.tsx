import { act } from 'react';
import { expect, test } from 'vitest';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { useNextPage } from './useNextPage';

/** Renders a list. The test answers its requests for the next page. */
function openList() {
  const requests: PromiseWithResolvers<void>[] = [];
  const requestPage = () => {
    const request = Promise.withResolvers<void>();
    requests.push(request);
    return request.promise;
  };
  const next = renderHook(startTestStore(), () => useNextPage('first list', requestPage));
  return { next, requestPage, requests, load: () => act(async () => void next.current.load()) };
}

test('a list loads one page at a time, and reports a failed page until it has loaded', async () => {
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

test('the failure of a page doesn’t affect another list, or a list without more pages', async () => {
  const { next, requestPage, requests, load } = openList();
  await load();
  await act(async () => requests[0]?.reject(new Error('No')));
  next.redraw(() => useNextPage('first list', undefined));
  expect(next.current.hasFailed).toBe(false);
  next.redraw(() => useNextPage('in another order', requestPage));
  expect(next.current.hasFailed).toBe(false);
});
