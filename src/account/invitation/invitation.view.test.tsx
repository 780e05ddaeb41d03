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
import { impatience, mindDoublePresses, pressAgain } from '@/testing/doublePresses';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';
import { lead } from '@/ui/shared/lead';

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
  /** Of the onboarding. */
  step?: ScreenName;
  applianceCount?: number;
  /** What the service says in place of its next answers. */
  refusals?: string[];
}

/** Answers as the service does: a person who has answered an invitation doesn't get it again. */
async function open({ shares, from = 'Main', step, applianceCount = 0, refusals = [] }: Start) {
  let pending = shares;
  const answered: unknown[] = [];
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
            answered.push([operationName, variables]);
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
  const takeBack = (id: string) => {
    pending = pending.filter(({ shared_device_id }) => shared_device_id !== id);
  };
  const offer = (id: string) => {
    pending = [...pending, share(id)];
    // As the event of a new invitation does.
    refetchSharedDevices(graphqlClient);
  };
  return { ...app, answered, takeBack, offer };
}

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const see = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();

test('each invitation is asked about once, although the list shrinks with every answer', async () => {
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
  // As the sync does.
  await graphqlClient.query({
    query: GetSharedDevicesDocument,
    variables: { status: ['PENDING'] },
    fetchPolicy: 'network-only',
  });
  await press('Decline');
  await see(/Invitation 3 of 3:\s+three@example\.com/);
  await press('Accept');
  await expect.poll(app.getScreen).toBe('Main');
  expect(app.answered).toEqual([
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

test('a refused answer is told, and can be tried again', async () => {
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
  ['can go back to what they were at', { from: 'AccountInformation' }, ['AccountInformation', 'Main']],
  ['is asked no longer which appliance to add', { from: 'OnboardingModal', step: 'SelectDevice' }, ['Main']],
])('a guest who accepts an invitation %s', async (_, start, screens) => {
  const app = await open({ shares: [share('one')], ...start });
  await press('Accept');
  await expect.poll(app.getRootScreens).toEqual(screens);
});

test('the way back from a new guest’s first appliance leads to no sign-up', async () => {
  const app = await renderApp({ routes: [{ name: 'SignUp' }], state: { Auth: { user } } });
  openDestination(SELECT_DEVICE);
  await expect.poll(app.getScreen).toBe('SelectDevice');
  // As after "Accept".
  lead({ name: 'Main' });
  await expect.poll(app.getRootScreens).toEqual(['OnboardingModal', 'Main']);
});

test('an invitation that was answered on another phone makes way, at the latest when somebody answers it', async () => {
  const app = await open({
    shares: [share('one'), share('two'), share('three')],
    from: 'AccountInformation',
  });
  await see(/one@example\.com/);
  app.takeBack('one');
  refetchSharedDevices(graphqlClient);
  await see(/two@example\.com/);
  app.takeBack('two');
  await press('Accept');
  await see(/three@example\.com/);
  expect(app.answered).toEqual([]);
});

test('an invitation that comes while another one is read is asked about right after it', async () => {
  const app = await open({ shares: [share('one')], from: 'AccountInformation' });
  await see(/one@example\.com/);
  app.offer('two');
  await see(/Invitation 1 of 2:\s+one@example\.com/);
  // Whoever closes the page now is asked about the second one later.
  expect(app.getState().Device.displayedPendingSharedDeviceIds).toEqual(['one']);
  await press('Decline');
  await see(/Invitation 2 of 2:\s+two@example\.com/);
  expect(app.getState().Device.displayedPendingSharedDeviceIds).toEqual(['one', 'two']);
  await press('Decline');
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test('an invitation that takes the place of one that is taken back is asked about', async () => {
  const app = await open({ shares: [share('one')], from: 'AccountInformation' });
  await see(/one@example\.com/);
  app.takeBack('one');
  app.offer('two');
  await see(/two@example\.com/);
  await press('Decline');
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test('a press that was meant for what lay below declines no invitation', async () => {
  mindDoublePresses();
  const goOn = holdTimers(1000);
  const app = await open({ shares: [share('one')], from: 'AccountInformation' });
  await see(/one@example\.com/);
  const { left, top } = page.getByRole('button', { name: 'Decline' }).element().getBoundingClientRect();
  (document.elementFromPoint(left + 2, top + 2) as HTMLElement).click();
  goOn();
  await press('Accept');
  await expect.poll(app.getScreen).toBe('Main');
  expect(app.answered).toEqual([['SharedDeviceAccept', { shared_device_id: 'one' }]]);
});

test.each([
  ['Accept', 'SharedDeviceAccept'],
  ['Decline', 'SharedDeviceReject'],
])('an impatient press on "%s" leaves the next invitation unanswered', async (name, operation) => {
  const app = await open({ shares: [share('one'), share('two')] });
  await see(/one@example\.com/);
  const button = page.getByRole('button', { name });
  await pressAgain(button, impatience, async () => {
    await see(/two@example\.com/);
    await button.click({ trial: true });
  });
  // An answer would be on its way by then.
  await nextFrame();
  expect(app.answered).toEqual([[operation, { shared_device_id: 'one' }]]);
});

test('with the most appliances that an account can have, an invitation can only be declined', async () => {
  await open({ shares: [share('one')], applianceCount: 7 });
  await see(/You have reached the 7 appliance limit/);
  await expect.element(page.getByRole('button', { name: 'Accept' })).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'Decline' })).toBeEnabled();
});

test('what the region does not have cannot be accepted; after a sign-in the way out is the app', async () => {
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
