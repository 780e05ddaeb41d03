/*
 * Tests the list of appliances and the invitation form in a browser, against a sharing service
 * that runs within the test. Most tests call `open`, which starts the service with its shares
 * before it renders the app. They then steer the service through `refuse` and read `sent`, or
 * replace the link of the GraphQL client to simulate a failing cloud. The client and the language
 * are global, so tests that depend on them prepare or restore them.
 */
import { ApolloLink } from '@apollo/client';
import { of, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { i18n } from '@/i18n/i18n';
import { navigationRef } from '@/navigation/navigationService';
import { localeService } from '@/platform/locale';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { makeShare, startSharingService } from '@/testing/sharingService';

/**
 * Without a role, the device belongs to the user. With one of the shared roles, it must not appear
 * among the user's own.
 */
const device = (device_id: string, device_name: string, role?: string) => ({
  device_id,
  role,
  device: { device_name, model_number: 'TV11' },
});

/**
 * Signs in as Ann, so her id in a share decides on which side of it she is. `Main` lies below the
 * tested screen and shows when that screen has closed. The dryer has no name, so its title has to
 * come from its model.
 */
async function open(name: 'ApplianceInvite' | 'ApplianceView', shares: ReturnType<typeof makeShare>[]) {
  const service = await startSharingService(shares);
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name, params: { deviceId: 'hub' } }],
    state: {
      Auth: { user: { user_id: 'ann', email: 'ann@example.com' } },
      Device: {
        uniqueDevices: {
          oven: device('oven', 'My oven'),
          loft: device('loft', 'Loft oven', 'VIEW'),
          den: device('den', 'Den oven', 'CONTROL'),
          dryer: { device_id: 'dryer', device: { model_number: 'TP24-SQ-WIFI' } },
        },
      },
    },
  });
  return { ...app, service };
}

const button = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * Locators are evaluated when they are used, so this also finds fields that are added later.
 */
const fields = page.getByRole('textbox');
/**
 * Tab moves the focus out of the field, as a user would on finishing an entry.
 */
const write = async (index: number, text: string) => {
  await fields.nth(index).fill(text);
  await userEvent.tab();
};

test('own and shared appliances have separate lists, without shares that have ended', async () => {
  const bobs = { owner_id: 'bob', requester_id: 'bob', requester_email: 'bob@example.com' };
  const toAnn = { accepter_id: 'ann', accepter_email: 'ann@example.com' };
  // Later spreads win, so `changes` can replace Bob and Ann in their usual parts. `Wished` swaps
  // requester and accepter, and `Given` makes Ann the owner.
  const share = (name: string, changes: object) =>
    makeShare({ shared_device_id: name, device: { name }, ...bobs, ...toAnn, ...changes });
  // Three of the seven shares remain. A missing end is fine for an accepted share, but a pending
  // one without an end counts as over, like one whose end has passed. The rejected share and the
  // one that Ann gives are left out too.
  await open('ApplianceView', [
    share('Accepted', { expired_at: null }),
    share('Offered', { status: 'PENDING' }),
    share('Too late', { status: 'PENDING', expired_at: '2020-01-01T00:00:00Z' }),
    share('Without end', { status: 'PENDING', expired_at: null }),
    share('Declined', { status: 'REJECTED' }),
    share('Wished', {
      status: 'PENDING',
      requester_id: 'ann',
      requester_email: 'ann@example.com',
      accepter_id: 'bob',
      accepter_email: 'bob@example.com',
    }),
    share('Given', { owner_id: 'ann' }),
  ]);
  // Wait for the user's own rows first. Before they are rendered, the check that the shared ones
  // are absent would prove nothing.
  await expect.element(button(/^My oven/)).toBeVisible();
  await expect.element(button('Dehydrator')).toBeVisible();
  expect(page.getByText(/Loft|Den/).query()).toBeNull();

  await page.getByRole('radio', { name: 'Shared with me' }).click();
  const rows = button(/Shared by bob@example\.com/);
  await expect.element(rows.first()).toBeVisible();
  // The end of each text shows the status. An accepted share ends with the address, so it has
  // none, an invitation ends with the prompt to accept, and Ann's own request is pending.
  expect(rows.elements().map((row) => row.textContent)).toEqual([
    expect.stringMatching(/^Accepted.*com$/),
    expect.stringMatching(/^Offered.*ACCEPT$/),
    expect.stringMatching(/^Wished.*PENDING$/),
  ]);
  await button(/^Wished/).click();
  await expect.element(button('Cancel Request')).toBeVisible();
});

test("if the shared appliances can't be loaded, the list doesn't claim that there are none", async () => {
  // Shares cached by an earlier test could otherwise fill the list although the request fails.
  await graphqlClient.clearStore();
  let errors: { message: string }[] | undefined = [{ message: 'Down' }];
  const none = { __typename: 'SharedDevices', after: null, has_after: false, total: 0, shared_devices: [] };
  // The function reads `errors` on each request. Setting the variable to undefined later is enough
  // to make the next request succeed with an empty list.
  graphqlClient.setLink(new ApolloLink(() => of(errors ? { errors } : { data: { sharedDevices: none } })));
  await renderApp({ routes: [{ name: 'ApplianceView' }] });
  await page.getByRole('radio', { name: 'Shared with me' }).click();
  await expect.element(button('Try Again')).toBeVisible();
  const nothing = page.getByText(/no Torvel appliances shared with you/i);
  expect(nothing.query()).toBeNull();
  errors = undefined;
  await button('Try Again').click();
  await expect.element(nothing).toBeVisible();
  expect(button('Try Again').query()).toBeNull();
});

test('several users are invited with the same permission, and the screen closes', async () => {
  const { service, getScreen } = await open('ApplianceInvite', []);
  await expect.element(button('Send Email Invite')).toBeDisabled();
  await page.getByRole('radio', { name: /Limited Access/i }).click();
  // Two presses give three fields. The second one stays empty, which must neither block the
  // sending nor cause an invitation.
  await button('Add Email').click();
  await button('Add Email').click();
  await write(0, ' bob@example.com ');
  await write(2, 'cy@');
  await expect.element(page.getByText('Invalid email address')).toBeVisible();
  await expect.element(button('Send Email Invite')).toBeDisabled();
  await write(2, 'cy@example.com');

  // A returned text refuses the invitation with that message, and undefined accepts it. Here Bob's
  // is accepted and the other one fails.
  service.refuse = (_, { email }) => (email === 'cy@example.com' ? 'The cloud is away' : undefined);
  await button('Send Email Invite').click();
  await expect.element(page.getByText('The cloud is away')).toBeVisible();
  service.refuse = () => undefined;
  // Forget the first attempt, so that the check below covers the second one alone. That attempt
  // sends both addresses again, with the spaces around Bob's removed.
  service.sent.length = 0;
  // The form closes by itself after a success. Holding the timers before sending keeps it open
  // until the confirmation has been checked.
  const releaseTimers = holdTimers(1000);
  await button('Send Email Invite').click();
  await expect.element(button('Email Invite Sent')).toBeVisible();
  expect(page.getByText('The cloud is away').query()).toBeNull();
  expect(service.sent).toEqual(
    ['bob@example.com', 'cy@example.com'].map((email) => [
      'SendDeviceSharingInvite',
      { device_id: 'hub', email, permission: 'VIEW' },
    ]),
  );
  releaseTimers();
  await expect.poll(getScreen).toBe('Main');
});

test('the form closes after sending, even if another page was opened above it', async () => {
  const { getScreen } = await open('ApplianceInvite', []);
  await write(0, 'bob@example.com');
  const releaseTimers = holdTimers(1000);
  await button('Send Email Invite').click();
  await expect.element(button('Email Invite Sent')).toBeVisible();
  // Cover the form while its closing is still held back. Once the timers run, the form isn't the
  // top screen, and going back must lead to `Main` instead of the form.
  navigationRef.navigate('ApplianceView');
  await expect.poll(getScreen).toBe('ApplianceView');
  releaseTimers();
  navigationRef.goBack();
  await expect.poll(getScreen, { timeout: 3000 }).toBe('Main');
});

test("the technical error of a failed service isn't shown to the user", async () => {
  await open('ApplianceInvite', []);
  const message = 'Response not successful: Received status code 500';
  // Replaced after the screen has opened, so that the sending is what fails.
  graphqlClient.setLink(new ApolloLink(() => throwError(() => new Error(message))));
  await write(0, 'bob@example.com');
  await button('Send Email Invite').click();
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
  expect(page.getByText(message).query()).toBeNull();
});

test("the service's message about a refusal isn't shown if it is in another language than the app", async () => {
  const language = vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  // The new language takes effect asynchronously. Rendering earlier could still produce English
  // texts.
  await vi.waitFor(() => expect(i18n.language).toBe('fr-CA'));
  // Registered before the checks, so the language is also restored if one of them fails. The mock
  // has to go first, because the language is then read again.
  onTestFinished(async () => {
    language.mockRestore();
    localeService.checkLanguageChange();
    await vi.waitFor(() => expect(i18n.language).toBe('en'));
  });
  const { service } = await open('ApplianceInvite', []);
  // An English message while the app is in French, so the general French message has to take its
  // place.
  service.refuse = () => 'The cloud is away';
  await write(0, 'bob@example.com');
  await button('Envoyer l’invitation').click();
  await expect.element(page.getByText(/^Une erreur s’est produite/)).toBeVisible();
  expect(page.getByText('The cloud is away').query()).toBeNull();
});

test("users can't invite themselves", async () => {
  const { service } = await open('ApplianceInvite', []);
  await fields.fill('ann@example.com');
  // Press Enter while the field still has the focus.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('You cannot invite yourself')).toBeVisible();
  await expect.element(button('Send Email Invite')).toBeDisabled();
  // The form has to stop the invitation itself, before anything reaches the service.
  expect(service.sent).toEqual([]);
});

// Three shares and the address in the first field make up the maximum of 4. That one can be sent,
// but a second field can't be added.
test('an appliance that is shared with three users can be shared with one more', async () => {
  await open(
    'ApplianceInvite',
    ['bob', 'cy', 'dee'].map((name) => makeShare({ shared_device_id: name })),
  );
  await expect.element(page.getByText(/maximum of 4 users/)).toBeVisible();
  await expect.element(button('Add Email')).toBeDisabled();
  await fields.fill('eve@example.com');
  await expect.element(button('Send Email Invite')).toBeEnabled();
});
