import { ApolloLink, CombinedGraphQLErrors } from '@apollo/client';
import { Observable } from 'rxjs';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { SELECT_DEVICE } from '@/account/routing/destination';
import { open as openDestination } from '@/account/routing/useNavigateTo';
import { graphqlClient } from '@/cloud/graphql/client';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import { navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { enableDoublePressFilter, pressAgain, repeatedPressesMs } from '@/testing/doublePresses';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';

const user = { user_id: 'U1', email: 'ann@example.com' };
const HOUR = 3_600_000;

const nothing = (names: string) => Object.fromEntries(names.split(' ').map((name) => [name, null]));
const device = {
  __typename: 'Device',
  ...nothing('serial_number name model_variant model hw_version manifest_version esp_version'),
};

const share = (id: string, changes: object = {}) => ({
  __typename: 'SharedDevice',
  ...nothing(
    'accepter accepter_id accepter_profile requester requester_id requester_profile owner owner_profile',
  ),
  created_at: '2026-01-01',
  shared_device_id: id,
  status: 'PENDING',
  owner_id: 'U2',
  accepter_email: user.email,
  requester_email: `${id}@example.com`,
  permission: 'CONTROL',
  expired_at: new Date(Date.now() + HOUR).toISOString(),
  device_id: `D-${id}`,
  device: { ...device, device_id: `D-${id}`, model_number: 'TV11' },
  ...changes,
});

interface Start {
  shares: ReturnType<typeof share>[];
  from?: ScreenName;
  /** Screen of the onboarding from which the invitations open. */
  step?: ScreenName;
  applianceCount?: number;
  /** Error messages with which the service answers the next requests. */
  refusals?: string[];
}

/** Opens the invitations with a simulated service. Answered invitations disappear from the service's list. */
async function open({ shares, from = 'Main', step, applianceCount = 0, refusals = [] }: Start) {
  let pending = shares;
  const sentMutations: unknown[] = [];
  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          const message = refusals.pop();
          if (message) {
            observer.error(new CombinedGraphQLErrors({ errors: [{ message }] }));
            return;
          }
          if (operationName === 'GetSharedDevices') {
            const answer = { after: null, has_after: false, total: pending.length, shared_devices: pending };
            observer.next({ data: { sharedDevices: { __typename: 'SharedDevicesPage', ...answer } } });
          } else if (operationName === 'GetSharedDevice') {
            const found = pending.find((one) => one.shared_device_id === variables.shared_device_id);
            observer.next({ data: { sharedDevice: found ?? null } });
          } else if (
            !pending.some(({ shared_device_id }) => shared_device_id === variables.shared_device_id)
          ) {
            observer.error(new CombinedGraphQLErrors({ errors: [{ message: 'No such invitation' }] }));
            return;
          } else {
            sentMutations.push([operationName, variables]);
            pending = pending.filter(
              ({ shared_device_id }) => shared_device_id !== variables.shared_device_id,
            );
            const field = operationName.replace(/^S/, 's');
            observer.next({ data: { [field]: { ...share(''), ...variables } } });
          }
          observer.complete();
        }),
    ),
  );
  const uniqueDevices = Object.fromEntries(Array.from({ length: applianceCount }, (_, i) => [`D${i}`, {}]));
  const app = await renderApp({
    routes: [{ name: from, params: step && { screen: step } }],
    state: { Auth: { user }, Device: { uniqueDevices } },
  });
  await expect.poll(() => app.getState().Screen.screenLocation).toBe(step ?? from);
  navigate('ApplianceShareInvitation');
  const withdrawInvitation = (id: string) => {
    pending = pending.filter(({ shared_device_id }) => shared_device_id !== id);
  };
  const offer = (id: string) => {
    pending = [...pending, share(id)];
    // The app also reloads the list when the service reports a new invitation.
    refetchSharedDevices(graphqlClient);
  };
  return { ...app, sentMutations, withdrawInvitation, offer };
}

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const see = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();

test("each invitation is shown once, although the service's list gets shorter with every answer", async () => {
  const app = await open({
    shares: [
      share('one'),
      share('expired', { expired_at: null }),
      share('own', { owner_id: user.user_id }),
      share('other', { accepter_email: 'eve@example.com' }),
      share('two', { permission: 'VIEW' }),
      share('three'),
    ],
  });
  await see(/Invitation 1 of 3:\s+one@example\.com wants to share their .*full access/s);
  await expect
    .poll(() => app.getState().Device.displayedPendingSharedDeviceIds)
    .toEqual(['one', 'two', 'three']);
  await press('Accept');
  await see(/Invitation 2 of 3:\s+two@example\.com.*limited access/s);
  expect(app.actions.at(-1)).toMatchObject({
    type: 'DEVICE_SYNC_SHARED_DEVICES',
    payload: { shouldReconnectIot: true },
  });
  // Simulate a sync of the shared appliances, which sends the same query while the invitations are open.
  await graphqlClient.query({
    query: GetSharedDevicesDocument,
    variables: { status: ['PENDING'] },
    fetchPolicy: 'network-only',
  });
  await press('Decline');
  await see(/Invitation 3 of 3:\s+three@example\.com/);
  await press('Accept');
  await expect.poll(app.getScreen).toBe('Main');
  expect(app.sentMutations).toEqual([
    ['SharedDeviceAccept', { shared_device_id: 'one' }],
    ['SharedDeviceReject', { shared_device_id: 'two' }],
    ['SharedDeviceAccept', { shared_device_id: 'three' }],
  ]);
});

test.each([
  ['without an invitation', { shares: [] }],
  ['when the service fails', { shares: [share('one')], refusals: ['Trouble'] }],
])('the screen closes %s', async (_, start) => {
  const app = await open({ ...start, from: 'AccountInformation' });
  await expect.poll(() => app.getState().Screen.lastLocation).toBe('ApplianceShareInvitation');
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test('if the service refuses an answer to an invitation, the user sees an error and can answer again', async () => {
  const refusals: string[] = [];
  const app = await open({ shares: [share('one')], from: 'AccountInformation', refusals });
  await see(/one@example\.com/);
  expect(page.getByText(/Invitation 1/).query()).toBeNull();
  refusals.push('The invitation could not be read.');
  await press('Decline');
  await see('The invitation could not be read.');
  await press('Decline');
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test.each<[string, Partial<Start>, string[]]>([
  ['can return to the previous screen', { from: 'AccountInformation' }, ['AccountInformation', 'Main']],
  ['is no longer asked which appliance to add', { from: 'OnboardingModal', step: 'SelectDevice' }, ['Main']],
])('a user who accepts an invitation %s', async (_, start, screens) => {
  const app = await open({ shares: [share('one')], ...start });
  await press('Accept');
  await expect.poll(app.getRootScreens).toEqual(screens);
});

test("a new user who has accepted an invitation and goes back doesn't return to the sign-up", async () => {
  const app = await renderApp({ routes: [{ name: 'SignUp' }], state: { Auth: { user } } });
  openDestination(SELECT_DEVICE);
  await expect.poll(app.getScreen).toBe('SelectDevice');
  // Navigate in the same way as the button "Accept".
  navigateToTarget({ name: 'Main' });
  await expect.poll(app.getRootScreens).toEqual(['OnboardingModal', 'Main']);
});

test('an invitation that was already answered on another phone closes automatically, or when the user tries to answer it', async () => {
  const app = await open({
    shares: [share('one'), share('two'), share('three')],
    from: 'AccountInformation',
  });
  await see(/one@example\.com/);
  app.withdrawInvitation('one');
  refetchSharedDevices(graphqlClient);
  await see(/two@example\.com/);
  app.withdrawInvitation('two');
  await press('Accept');
  await see(/three@example\.com/);
  expect(app.sentMutations).toEqual([]);
});

test('an invitation that arrives while another one is open is shown right after it', async () => {
  const app = await open({ shares: [share('one')], from: 'AccountInformation' });
  await see(/one@example\.com/);
  app.offer('two');
  await see(/Invitation 1 of 2:\s+one@example\.com/);
  // Only invitations that were shown are recorded. If the user closes the page now, the second one opens later.
  expect(app.getState().Device.displayedPendingSharedDeviceIds).toEqual(['one']);
  await press('Decline');
  await see(/Invitation 2 of 2:\s+two@example\.com/);
  expect(app.getState().Device.displayedPendingSharedDeviceIds).toEqual(['one', 'two']);
  await press('Decline');
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test('an invitation that replaces a withdrawn one is shown', async () => {
  const app = await open({ shares: [share('one')], from: 'AccountInformation' });
  await see(/one@example\.com/);
  app.withdrawInvitation('one');
  app.offer('two');
  await see(/two@example\.com/);
  await press('Decline');
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test("a press meant for the previous screen doesn't decline an invitation that has just opened", async () => {
  enableDoublePressFilter();
  const releaseTimers = holdTimers(1000);
  const app = await open({ shares: [share('one')], from: 'AccountInformation' });
  await see(/one@example\.com/);
  const { left, top } = page.getByRole('button', { name: 'Decline' }).element().getBoundingClientRect();
  (document.elementFromPoint(left + 2, top + 2) as HTMLElement).click();
  releaseTimers();
  await press('Accept');
  await expect.poll(app.getScreen).toBe('Main');
  expect(app.sentMutations).toEqual([['SharedDeviceAccept', { shared_device_id: 'one' }]]);
});

test.each([
  ['Accept', 'SharedDeviceAccept'],
  ['Decline', 'SharedDeviceReject'],
])('a double press on "%s" doesn\'t answer the next invitation', async (name, operation) => {
  const app = await open({ shares: [share('one'), share('two')] });
  await see(/one@example\.com/);
  const button = page.getByRole('button', { name });
  await pressAgain(button, repeatedPressesMs, async () => {
    await see(/two@example\.com/);
    await button.click({ trial: true });
  });
  // Wait until an accidental second answer would have been sent.
  await nextFrame();
  expect(app.sentMutations).toEqual([[operation, { shared_device_id: 'one' }]]);
});

test('a user with the maximum number of appliances can only decline an invitation', async () => {
  await open({ shares: [share('one')], applianceCount: 7 });
  await see(/You have reached the 7 appliance limit/);
  await expect.element(page.getByRole('button', { name: 'Accept' })).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'Decline' })).toBeEnabled();
});

test("an appliance that isn't sold in the region can't be accepted; closing the page opens the app", async () => {
  const grill = { ...device, device_id: 'D', model_number: 'TX99', name: 'Garden grill' };
  const app = await open({ shares: [share('one', { device: grill })], from: 'SignIn' });
  await see(/Unfortunately the Garden grill is not supported in your region\./);
  expect(page.getByRole('button', { name: 'Accept' }).query()).toBeNull();
  await expect.element(page.getByRole('button', { name: 'Change Region' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  expect(app.getScreen()).toBe('ApplianceShareInvitation');
  await press('Close');
  await expect.poll(app.getRootScreens).toEqual(['Main']);
});
