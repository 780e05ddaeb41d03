import { useState } from 'react';
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { restart } from '@/platform/restart';
import { recordCrashReports } from '@/testing/crashReports';
import { holdTimers } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { waitUntil } from '@/testing/waitUntil';
import { Typography } from '@/ui/design/theme/Typography';
import { lazyScreen, preloadScreen } from './lazyScreen';

/** Renders a screen. Returns the number of frames until its text is visible. */
function open(Screen: ReturnType<typeof lazyScreen>, text: string) {
  const { length } = page.getByText(text).elements();
  renderView(<Screen />);
  return waitUntil(() => page.getByText(text).elements().length > length);
}

/** A text that opens a screen when pressed. The screen renders before the press has been handled completely. */
function Card({ Screen }: { Screen: ReturnType<typeof lazyScreen> }) {
  const [isOpen, setOpen] = useState(false);
  return isOpen ? <Screen /> : <Typography onPress={() => flushSync(() => setOpen(true))}>Stew</Typography>;
}

test('a screen is loaded once', async () => {
  const load = vi.fn(async () => () => <Typography>Times</Typography>);
  const Screen = lazyScreen(load);
  await open(Screen, 'Times');
  await open(Screen, 'Times');
  expect(load).toHaveBeenCalledOnce();
});

test('a screen whose code is available appears without delay', async () => {
  for (const text of ['Beef', 'Pork', 'Fish', 'Bread']) {
    const Screen = lazyScreen(async () => () => <Typography>{text}</Typography>);
    expect(await open(Screen, text)).toBeLessThan(10);
  }
});

test('a preloaded screen appears with the first render', async () => {
  const load = async () => () => <Typography>Recipe</Typography>;
  await preloadScreen(load);
  const Screen = lazyScreen(load);
  renderView(<Card Screen={Screen} />);
  await expect.element(page.getByText('Stew')).toBeVisible();
  (page.getByText('Stew').element() as HTMLElement).click();
  expect(page.getByText('Recipe').query()).not.toBeNull();
});

test('a screen that loads slowly shows a spinner', async () => {
  const waitLong = holdTimers(1000);
  const Screen = lazyScreen(() => new Promise<never>(() => undefined));
  renderView(<Screen />);
  expect(page.getByRole('progressbar').query()).toBeNull();
  waitLong();
  await expect.element(page.getByRole('progressbar')).toBeVisible();
});

test("a screen whose code can't be loaded shows a message, and loads when the user tries again", async () => {
  const waitLong = holdTimers(1000);
  let isOnline = false;
  const load = vi.fn(async () => {
    if (!isOnline) throw new Error('Failed to fetch');
    return () => <Typography>Help</Typography>;
  });
  const Screen = lazyScreen(load);
  renderView(<Screen />);
  await waitUntil(() => load.mock.results.length > 0);
  waitLong();
  await waitUntil(() => page.getByText('Please check your internet connection.').query());
  const tryAgain = page.getByRole('button', { name: 'Try Again' }).element() as HTMLElement;
  const { length } = load.mock.calls;
  isOnline = true;
  tryAgain.click();
  expect(load.mock.calls).toHaveLength(length + 1);
  await waitUntil(() => page.getByText('Help').query());
});

test("the app restarts if the server has a new release without the screen's code", async () => {
  const nameFile = (release: string) => `/_expo/static/js/web/index-${release}.js`;
  const own = document.head.appendChild(document.createElement('script'));
  own.type = 'text/plain';
  own.src = nameFile('old');
  const releases = ['old', 'new'];
  const host = vi
    .spyOn(window, 'fetch')
    .mockImplementation(async () => new Response(`<script src="${nameFile(releases.shift() ?? 'new')}">`));
  const start = vi.spyOn(restart, 'restartApp').mockResolvedValue();
  const Screen = lazyScreen(() => Promise.reject(new Error('Gone')));
  renderView(<Screen />);
  await vi.waitFor(() => expect(start).toHaveBeenCalled());
  expect(host).toHaveBeenCalledTimes(2);
  host.mockRestore();
  start.mockRestore();
  own.remove();
});

test('a screen that fails while rendering shows a message, and renders again when the user tries again', async () => {
  const releaseTimers = holdTimers(2000);
  const crashes = await recordCrashReports();
  const error = new Error('no cook');
  let isBroken = true;
  const Screen = lazyScreen(async () => () => {
    if (isBroken) throw error;
    return <Typography>History</Typography>;
  });
  await open(Screen, 'Something went wrong. Try closing the app or checking your internet connection.');
  expect(crashes.getReports()).toMatchObject([{ error }]);
  isBroken = false;
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect.element(page.getByText('History')).toBeVisible();
  releaseTimers();
});
