import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { authSaga } from '@/account/workers/authSaga';
import { appActionCreators } from '@/state/app/actions';
import { answerWith } from '@/testing/fetched';
import { testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { toasts } from '@/ui/design/toast/toasts';

await import('./NotificationSettings');

beforeEach(() => page.viewport(360, 640));

type Preferences = Record<string, boolean>;

/** Opens the settings above a service that keeps these. Each change waits for its `answers`. */
async function open(notifications: Preferences = {}, more: { isGranted?: boolean; params?: object } = {}) {
  const service = {
    notifications,
    asked: [] as Preferences[],
    answers: [] as ((isTaken: boolean) => void)[],
  };
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const request = new Request(input, init);
    if (!request.url.includes('/settings')) return answerWith({});
    if (request.method === 'GET') return answerWith([{ notifications: service.notifications }]);
    const body = await request.json();
    service.asked.push(body.notifications);
    const isTaken = await new Promise<boolean>((resolve) => service.answers.push(resolve));
    if (!isTaken)
      return Response.json({ success: false, code: 'BadRequest', message: 'No' }, { status: 400 });
    service.notifications = body.notifications;
    return answerWith(body);
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  const app = await renderApp({
    routes: [{ name: 'NotificationSettings', params: more.params }],
    families: [authSaga],
    state: {
      App: { notificationEnabled: more.isGranted ?? true },
      Auth: { user: { user_id: 'ann', token: 'token', expires_at: Date.now() + 3_600_000 } },
    },
  });
  return { service, ...app };
}

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('quick changes go out one after the other, and a refused one goes back', async () => {
  const { service } = await open({ cooking: false });
  await expect.element(button('Off Cooking')).toBeVisible();
  await button('On Social').click();
  await button('On Suggestions').click();
  await button('Off Social').click();
  expect(service.asked).toEqual([{ cooking: false, social: false }]);
  service.answers[0]?.(true);
  await vi.waitFor(() => expect(service.asked).toHaveLength(2));
  expect(service.asked[1]).toEqual({ cooking: false, social: true, suggestions: false });
  await expect.element(button('Off Suggestions')).toBeVisible();

  service.answers[1]?.(false);
  await expect.poll(() => toasts.getShown()?.text1).toBe('Failed to update');
  await expect.element(button('On Suggestions')).toBeVisible();
  await expect.element(button('Off Social')).toBeVisible();
});

test('choices that can’t be read are neither on nor off', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ success: false, message: 'No' }, { status: 400 }));
  onTestFinished(() => void vi.unstubAllGlobals());
  await renderApp({
    routes: [{ name: 'NotificationSettings' }],
    families: [authSaga],
    state: {
      App: { notificationEnabled: true },
      Auth: { user: { user_id: 'ann', token: 'token', expires_at: Date.now() + 3_600_000 } },
    },
  });
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
  expect(page.getByRole('button', { name: /^(On|Off) / }).elements()).toHaveLength(1);
});

test('on a phone that shows no notices their kinds are off, until it allows them', async () => {
  const { dispatch } = await open({ social: true }, { isGranted: false });
  await expect.element(button('Off Push Notifications')).toBeEnabled();
  await expect.element(button('Off Social')).toBeDisabled();
  await expect.element(button('On Appliance Cooks')).toBeEnabled();
  dispatch(appActionCreators.setAppState({ notificationEnabled: true }));
  await expect.element(button('On Social')).toBeEnabled();
});

describe('in French', () => {
  testGallery({
    name: 'notificationSettings',
    views: {
      all: async () => {
        await open({ social: false });
        await expect.element(button('Désactivé Social')).toBeInTheDocument();
      },
      // Where there are no recipes.
      short: async () => {
        await open({}, { params: { withCategories: false } });
        await expect.element(page.getByRole('button', { name: /Cuissons/ })).toBeInTheDocument();
        expect(page.getByRole('heading').elements()).toHaveLength(1);
      },
    },
  });
});
