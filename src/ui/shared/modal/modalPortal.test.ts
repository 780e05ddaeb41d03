import { beforeEach, expect, test, vi } from 'vitest';
import { type DialogOptions, dialogs } from './dialogs';
import { createPortalClass } from './modalPortal';
import { modalPortalRegistry } from './modalPortalRegistry';

beforeEach(() => {
  vi.useFakeTimers();
  return async () => {
    dialogs.hideAll();
    await vi.runAllTimersAsync();
    vi.useRealTimers();
  };
});

const registry = {
  ...modalPortalRegistry,
  InfoDrawer: { type: 'modal', options: { exiting: 'slide', swipeDirection: 'down' } },
} as const;

test.each<[DialogOptions | undefined, DialogOptions]>([
  [undefined, { entering: 'zoom', exiting: 'slide', swipeDirection: 'down' }],
  [{ swipeDirection: undefined }, { entering: 'zoom', exiting: 'slide', swipeDirection: undefined }],
  [{ entering: 'fade' }, { entering: 'fade', exiting: 'slide', swipeDirection: 'down' }],
])('a caller’s options %o count by their keys', (options, expected) => {
  createPortalClass(registry).show('InfoDrawer', {}, options);
  expect(dialogs.getListed().at(-1)?.options).toMatchObject(expected);
});

test('a closed dialog stays until it has left, and nobody closes it twice', async () => {
  const { modalID, promise } = dialogs.show(() => null, { exiting: 'fade' });
  dialogs.close(modalID);
  dialogs.hide(modalID);
  expect(dialogs.getListed()).toMatchObject([{ modalID, phase: 'leaving' }]);
  await vi.runAllTimersAsync();
  expect(await promise).toEqual({});
  expect(dialogs.getListed()).toEqual([]);
});

test('what somebody looks at makes way for the page of a link, and an alert stays', async () => {
  const portal = createPortalClass(modalPortalRegistry);
  const looked = portal.show('ProgressDrawer', { sessionId: '7' });
  const alert = portal.show('GlobalErrorDrawer');
  dialogs.clearWay();
  await vi.runAllTimersAsync();
  expect(await looked.promise).toEqual({ data: looked.modalID });
  expect(dialogs.getListed()).toMatchObject([{ modalID: alert.modalID }]);
});
