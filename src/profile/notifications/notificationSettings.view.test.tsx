/*
 * Tests the notification settings in the rendered app, with the real account saga and a stubbed
 * `fetch`. `open` creates a service whose GET answers at once, while each change stays pending
 * until the test accepts or refuses it through `responders`. This lets a test press several
 * switches during one request and then look at what is sent next. The state of a switch is read
 * from its button's accessible name, which starts with 'On' or 'Off'.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { authSaga } from '@/account/workers/authSaga';
import { appActionCreators } from '@/state/app/actions';
import { testGallery } from '@/testing/gallery';
import { createRestResponse } from '@/testing/mockClockAndFetch';
import { renderApp } from '@/testing/renderApp';
import { toasts } from '@/ui/design/toast/toasts';

await import('./NotificationSettings');

beforeEach(() => page.viewport(360, 640));

type Preferences = Record<string, boolean>;

/**
 * Opens the settings on a fake in-memory server that has these preferences. Each change waits until the test calls its
 * function in `responders`.
 */
async function open(notifications: Preferences = {}, more: { isGranted?: boolean; params?: object } = {}) {
  // `requests` and `responders` grow together: the function at index 1 answers the request at
  // index 1.
  const service = {
    notifications,
    requests: [] as Preferences[],
    responders: [] as ((isAccepted: boolean) => void)[],
  };
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const request = new Request(input, init);
    if (!request.url.includes('/settings')) return createRestResponse({});
    if (request.method === 'GET') return createRestResponse([{ notifications: service.notifications }]);
    const body = await request.json();
    // Recorded before the wait below, so a test can inspect a change that hasn't been answered
    // yet.
    service.requests.push(body.notifications);
    const isAccepted = await new Promise<boolean>((resolve) => service.responders.push(resolve));
    if (!isAccepted)
      return Response.json({ success: false, code: 'BadRequest', message: 'No' }, { status: 400 });
    // Reached only by accepted changes. The body replaces all stored preferences, so the app has
    // to send the complete set each time.
    service.notifications = body.notifications;
    return createRestResponse(body);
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

/**
 * The name holds both state and label, so finding 'Off Social' also proves that the switch is off.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('quick changes are sent one after the other, and a refused one is undone', async () => {
  const { service } = await open({ cooking: false });
  await expect.element(button('Off Cooking')).toBeVisible();
  // The service has no value for 'social', yet the switch is on: a missing preference counts as
  // on.
  await button('On Social').click();
  await button('On Suggestions').click();
  await button('Off Social').click();
  // Three switches were pressed, but only the first change has been sent, along with the unchanged
  // 'cooking'. The other two wait for its answer.
  expect(service.requests).toEqual([{ cooking: false, social: false }]);
  service.responders[0]?.(true);
  await vi.waitFor(() => expect(service.requests).toHaveLength(2));
  // The two waiting changes go out as one request, with 'social' back to true and 'suggestions'
  // now false.
  expect(service.requests[1]).toEqual({ cooking: false, social: true, suggestions: false });
  await expect.element(button('Off Suggestions')).toBeVisible();

  // A refusal returns to the last accepted state, not to the one at the start. The first request
  // was accepted with 'social' false, so Social goes back to off, while Suggestions, which that
  // request didn't contain, is on again.
  service.responders[1]?.(false);
  await expect.poll(() => toasts.getShown()?.text1).toBe('Failed to update');
  await expect.element(button('On Suggestions')).toBeVisible();
  await expect.element(button('Off Social')).toBeVisible();
});

test('preferences that can’t be loaded are shown neither as on nor as off', async () => {
  // `open` doesn't fit here, because its GET always succeeds. This stub refuses every request,
  // including the one that loads the preferences.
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
  // Counts the buttons whose name states on or off. The single one left can't depend on the
  // preferences, since none were loaded.
  expect(page.getByRole('button', { name: /^(On|Off) / }).elements()).toHaveLength(1);
});

test('categories are off until the phone allows notifications', async () => {
  // The stored value is on, but Social is shown as off and can't be pressed while the phone
  // withholds permission. Appliance Cooks stays usable regardless.
  const { dispatch } = await open({ social: true }, { isGranted: false });
  await expect.element(button('Off Push Notifications')).toBeEnabled();
  await expect.element(button('Off Social')).toBeDisabled();
  await expect.element(button('On Appliance Cooks')).toBeEnabled();
  // Once permission is given, the stored value shows again without the user pressing anything.
  dispatch(appActionCreators.setAppState({ notificationEnabled: true }));
  await expect.element(button('On Social')).toBeEnabled();
});

describe('in French', () => {
  testGallery({
    name: 'notificationSettings',
    views: {
      all: async () => {
        await open({ social: false });
        // Social is off only in the service's answer, so this wait ends after the preferences have
        // loaded, not on the initial screen.
        await expect.element(button('Désactivé Social')).toBeInTheDocument();
      },
      // The settings of an app without recipes, which have no categories.
      short: async () => {
        await open({}, { params: { withCategories: false } });
        await expect.element(page.getByRole('button', { name: /Cuissons/ })).toBeInTheDocument();
        // A single heading remains, which shows that the categories and their heading were left
        // out.
        expect(page.getByRole('heading').elements()).toHaveLength(1);
      },
    },
  });
});
