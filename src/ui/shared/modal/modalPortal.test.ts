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
  InfoDrawer: { type: 'modal', kind: 'opened', options: { exiting: 'slide', swipeDirection: 'down' } },
} as const;

test.each<[DialogOptions | undefined, DialogOptions]>([
  [undefined, { entering: 'zoom', exiting: 'slide', swipeDirection: 'down' }],
  [{ swipeDirection: undefined }, { entering: 'zoom', exiting: 'slide', swipeDirection: undefined }],
  [{ entering: 'fade' }, { entering: 'fade', exiting: 'slide', swipeDirection: 'down' }],
])('a caller’s options %o override the defaults, even with undefined values', (options, expected) => {
  createPortalClass(registry).show('InfoDrawer', {}, options);
  expect(dialogs.getListed().at(-1)?.options).toMatchObject(expected);
});

test('a closed dialog stays until its animation has ended, and can’t be closed twice', async () => {
  const { modalID, promise } = dialogs.show(() => null, { exiting: 'fade' });
  dialogs.close(modalID);
  dialogs.hide(modalID);
  expect(dialogs.getListed()).toMatchObject([{ modalID, phase: 'leaving' }]);
  await vi.runAllTimersAsync();
  expect(await promise).toEqual({});
  expect(dialogs.getListed()).toEqual([]);
});

test('when a link opens a page, questions close, but alerts, unread messages and dialogs with user input stay', async () => {
  const portal = createPortalClass(modalPortalRegistry);
  const going = [
    portal.show('InfoDrawer', { title: 'End Cook?' }),
    portal.show('AnnouncementModal', { slides: [] } as never),
  ];
  const staying = [
    portal.show('FavoriteNameModal', { onSet: () => undefined }),
    portal.show('GlobalErrorDrawer'),
    portal.show('InfoDrawer', { title: 'Your oven has stopped' }, { kind: 'mustRead' }),
  ];
  dialogs.hideForNavigation();
  await vi.runAllTimersAsync();
  for (const { modalID, promise } of going) expect(await promise).toEqual({ data: modalID });
  expect(dialogs.getListed().map(({ modalID }) => modalID)).toEqual(staying.map(({ modalID }) => modalID));
});
