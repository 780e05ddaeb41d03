/*
 * Runs the notifications screen inside the whole app in a browser, with the real saga and a
 * stubbed `fetch`. `open` builds an in-memory service, replaces `fetch` with a function that reads
 * it, and renders the app with a signed-in user and one device. The tests keep the returned
 * `service` object and change it while the app runs, then dispatch an action or navigate to make
 * the app ask again. Assertions look at what the user sees, at the HTTP methods the service has
 * recorded, or at the current route.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { goBack, navigate, navigationRef } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { networkActionCreators } from '@/state/network/actions';
import { notificationActionCreators } from '@/state/notification/actions';
import type { NotificationItem } from '@/state/notification/types';
import { closeDialogs, preloadDialogs } from '@/testing/DialogStage';
import { pressTwice } from '@/testing/doublePresses';
import { testGallery } from '@/testing/gallery';
import { createRestResponse } from '@/testing/mockClockAndFetch';
import { renderApp } from '@/testing/renderApp';
import { makeShare, startSharingService } from '@/testing/sharingService';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { notificationSaga } from './notificationSaga';

// Finishes loading the screen's module before any test is registered, so that loading time doesn't
// count against the first wait for an element.
await import('./NotificationCenter');

beforeEach(() => page.viewport(360, 640));

/**
 * The title also serves as the ID, so titles within one list must differ. The fields in `more` are
 * spread last and replace the defaults, including the creation time of two hours ago.
 */
const notice = (title: string, more: Partial<NotificationItem> = {}): NotificationItem => ({
  notification_id: title,
  title,
  body: `About ${title}`,
  created_at: new Date(Date.now() - 2 * 3_600_000).toISOString(),
  ...more,
});

const online = { isConnected: true, isInternetReachable: true };

const onHome = { screen: 'Home', params: { screen: 'Notification' } };
/** Route parameters for an app without a Home tab, where the notifications have a tab of their own. */
const asTab = { screen: 'Notification', params: { disableBackButton: true } };

/**
 * Opens the notifications on a fake in-memory server that returns `notices`. Requests with the HTTP method
 * `failingMethod` fail.
 */
async function open(notices: NotificationItem[], failingMethod?: 'GET' | 'DELETE', params: object = onHome) {
  // The stub reads these fields anew on each request. A test can therefore assign `notices` or
  // `failingMethod` after opening, and the next request sees the change.
  const service = {
    notices,
    failingMethod: failingMethod as string | undefined,
    requestedMethods: [] as string[],
  };
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    // Building a `Request` handles strings, URLs and request objects alike, and fills in GET when
    // no method is given.
    const { method, url } = new Request(input, init);
    if (!url.includes('/notifications')) return createRestResponse({});
    // Recorded before the failure check, so failed requests are listed too.
    service.requestedMethods.push(method);
    if (service.failingMethod === method) {
      return Response.json({ success: false, code: 'BadRequest', message: 'No' }, { status: 400 });
    }
    // PATCH and DELETE succeed without changing `notices`: a later GET still returns a deleted
    // notification, and new ones stay new.
    return createRestResponse(method === 'GET' ? { data: service.notices } : null);
  });
  // Registered before rendering, so that the real `fetch` comes back even if `renderApp` throws.
  onTestFinished(() => void vi.unstubAllGlobals());
  const app = await renderApp({
    routes: [{ name: 'Main', params }],
    families: [notificationSaga],
    state: {
      Auth: { user: { user_id: 'ann', token: 'token', expires_at: Date.now() + 3_600_000 } },
      Device: { uniqueDevices: { hub: { device_id: 'hub', model_number: 'TV12-4D-HUB' } } } as never,
      Network: { netInfo: online as never },
    },
  });
  return { service, ...app };
}

/**
 * The exact match matters because the default body contains the title: 'Roast' would otherwise
 * also match 'About Roast'.
 */
const text = (name: string) => page.getByText(name, { exact: true });
/**
 * Matches the start of the accessible name, since a row's name goes on after its title. 'Delete:
 * Roast' doesn't start with 'Roast', so the delete button isn't found. The title goes into the
 * pattern unescaped and must not contain special characters.
 */
const row = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) });

test('loaded notifications are marked as read, and a new one is loaded when it arrives', async () => {
  const { service, dispatch } = await open([notice('Roast', { is_new: true }), notice('Rice')]);
  await expect.element(page.getByRole('heading', { name: 'New' })).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Earlier' })).toBeVisible();
  // The exact comparison checks the order as well: marking as read must follow the load, and no
  // second GET may come in between.
  await vi.waitFor(() => expect(service.requestedMethods).toEqual(['GET', 'PATCH']));
  // Change the list before dispatching, because the action triggers a request that returns
  // whatever `notices` holds at that time.
  service.notices = [notice('Soup', { is_new: true }), ...service.notices];
  dispatch(notificationActionCreators.setNotificationHasNew(true));
  await expect.element(text('Soup')).toBeVisible();
});

test('older notifications stay in place while the user reads them and a new one arrives', async () => {
  const { service, dispatch } = await open([notice('Roast'), notice('Rice')]);
  await expect.element(text('Rice')).toBeVisible();
  // Keep the DOM node itself. The `toBe` below compares identity, so a row that was removed and
  // rendered again would fail even with the same text.
  const read = text('Rice').element();
  service.notices = [notice('Soup', { is_new: true }), ...service.notices];
  dispatch(notificationActionCreators.setNotificationHasNew(true));
  await expect.element(text('Soup')).toBeVisible();
  expect(text('Rice').element()).toBe(read);
});

test('returning to the tab loads notifications that the phone wasn’t told about', async () => {
  const { service } = await open([notice('Roast')]);
  await expect.element(text('Roast')).toBeVisible();
  // No action announces the new notification in this test, so only the return to the screen can
  // cause the second load.
  navigate(SCREENS.APPLIANCE_VIEW);
  await expect.element(text('Roast')).not.toBeVisible();
  service.notices = [notice('Invitation', { is_new: true }), ...service.notices];
  goBack();
  await expect.element(text('Invitation')).toBeVisible();
});

test('notifications that failed to load aren’t marked as read, and load once online again', async () => {
  const { service, dispatch } = await open([notice('Roast', { is_new: true })], 'GET');
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
  expect(service.requestedMethods).not.toContain('PATCH');
  // The service must work again before the connection returns, or the automatic reload would fail
  // as well.
  service.failingMethod = undefined;
  // The app starts online, so it has to go offline first for there to be a change. Waiting for the
  // offline message ensures that the screen has noticed it before the connection is restored.
  dispatch(networkActionCreators.setNetInfo({ ...online, isInternetReachable: false } as never));
  await expect.element(page.getByText(/^Please check your internet/)).toBeVisible();
  dispatch(networkActionCreators.setNetInfo(online as never));
  await expect.element(text('Roast')).toBeVisible();
  await vi.waitFor(() => expect(service.requestedMethods).toContain('PATCH'));
});

test('an empty section disappears with its last notification', async () => {
  const { service } = await open([notice('Roast', { is_new: true })]);
  await expect.element(text('Roast')).toBeVisible();
  // The delete button is hidden from the accessibility tree, hence `includeHidden`. Calling
  // `click` on the element itself skips the visibility checks of a simulated press.
  const button = page
    .getByRole('button', { name: 'Delete: Roast', includeHidden: true })
    .element() as HTMLElement;
  button.click();
  await expect.element(text('Appliance and app notifications will appear here.')).toBeVisible();
  // `query` returns null for a missing element, where `element` would throw.
  expect(page.getByRole('heading', { name: 'New' }).query()).toBeNull();
  await vi.waitFor(() => expect(service.requestedMethods).toContain('DELETE'));
});

/**
 * The details are a JSON string inside the notification, so they can differ from what the sharing
 * service knows about the same ID.
 */
const share = (status: string, shared_device_id = 'S1') => ({
  type: 'device_sharing' as const,
  data: JSON.stringify({ shared_device_id, status }),
});
const toRoute = { routeName: 'ApplianceDetails', params: { deviceId: 'hub' } };

// Each row holds a description, the notification's data and the expected route. The device 'gone'
// isn't in the state, which has only 'hub'. The 'late' share still says PENDING in its
// notification, and only the `expired_at` of the service's share shows that it is over.
test.each([
  ['an appliance that no longer exists', { url: 'torvel://devices/cooker/gone' }, 'CookControlMain'],
  ['a recipe', { type: 'recipe', category: '3', recipe_id: 'R1' } as const, 'RecipeOverview'],
  ['a page', { type: 'navigation', navigation: JSON.stringify(toRoute) } as const, 'ApplianceDetails'],
  ['a share that was declined', share('REJECTED'), 'ApplianceView'],
  ['a share that has expired', share('PENDING', 'late'), 'ApplianceView'],
])('a notification about %s opens the right page', async (_what, notification_data, screen) => {
  const toAnn = { accepter_id: 'ann', accepter_email: 'ann@example.com' };
  await startSharingService([
    makeShare({ ...toAnn, shared_device_id: 'late', status: 'PENDING', expired_at: '2020-01-01T00:00:00Z' }),
  ]);
  await open([notice('Roast', { notification_data })]);
  await row('Roast').click();
  await expect.poll(() => navigationRef.getCurrentRoute()?.name).toBe(screen);
});

test('pressing an access request twice opens only one dialog', async () => {
  const toAnn = { accepter_id: 'ann', accepter_email: 'ann@example.com', owner_id: 'ann' };
  await startSharingService([makeShare({ ...toAnn, shared_device_id: 'S1', status: 'PENDING' })]);
  await preloadDialogs('RequestAccessDrawer');
  await open([notice('Roast', { notification_data: share('PENDING') })]);
  await pressTwice(row('Roast'));
  await expect.element(page.getByRole('button', { name: 'Approve' })).toBeVisible();
  // Counted once the dialog's button is visible, so the first press has taken effect. A second
  // dialog would make the count 2.
  expect(dialogs.getListed()).toHaveLength(1);
  // `dialogs` is shared by the tests in this module, so an open dialog would otherwise remain for
  // the next one.
  await closeDialogs();
});

describe('in French', () => {
  testGallery({
    name: 'notices',
    views: {
      // One new and one older notification, so that both sections appear. The view is ready once
      // the older one is in the document.
      list: async () => {
        await open(
          [
            notice('Four', {
              is_new: true,
              body: 'Le four a atteint 200 °C. *Enfournez le plat.*',
              category: 2,
            }),
            notice('Cocotte', {
              body: 'La pression est retombée. Vous pouvez ouvrir le couvercle.',
              category: 2,
            }),
          ],
          undefined,
          asTab,
        );
        await expect.element(text('Cocotte')).toBeInTheDocument();
      },
      empty: async () => {
        // The second argument is `undefined` only to reach the third: no method fails here.
        await open([], undefined, asTab);
        await expect
          .element(text('Les notifications des appareils et de l’application s’afficheront ici.'))
          .toBeInTheDocument();
      },
    },
    minTexts: 2,
  });
});
