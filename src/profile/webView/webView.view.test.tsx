import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { config } from '@/base/config';
import { goBack } from '@/navigation/navigationService';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';
import { PAGE_DELAY_MS } from './WebViewScreen';

/** Page of the test server, which stands in for the maker's website. */
const own = `${window.location.origin}/src/assets/pictures/screens/logo_nb.svg`;

async function open(url: string) {
  const { WEBSITE_URL } = config;
  onTestFinished(() => void Object.assign(config, { WEBSITE_URL }));
  config.WEBSITE_URL = window.location.origin;
  const routes = [{ name: 'Main' }, { name: 'WebView', params: { title: 'Privacy Policy', url } }] as const;
  const app = await renderApp({ routes: [...routes] });
  await expect.element(page.getByRole('heading', { name: 'Privacy Policy' })).toBeVisible();
  return app;
}

const placeholder = page.getByRole('progressbar');
const frame = page.getByTitle('Privacy Policy');

test('the page replaces its placeholder once it has loaded', async () => {
  await open(own);
  await expect.element(placeholder).toBeVisible();
  await expect.element(frame).toBeVisible();
  await expect.element(placeholder).not.toBeInTheDocument();
  expect(frame.element().getBoundingClientRect().height).toBeGreaterThan(400);
});

test('a page that is closed at once loads nothing', async () => {
  const stayOn = holdTimers(PAGE_DELAY_MS);
  const app = await open(own);
  expect(frame.query()).toBeNull();
  goBack();
  await expect.poll(app.getScreen).toBe('Main');
  stayOn();
  await nextFrame();
  expect(frame.query()).toBeNull();
});

test('a page of another website isn’t shown', async () => {
  const stayOn = holdTimers(PAGE_DELAY_MS);
  await open('https://evil.example/pages/privacy');
  await expect.element(page.getByTestId('PageError')).toBeVisible();
  stayOn();
  await nextFrame();
  expect(frame.query()).toBeNull();
});
