import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { graphqlClient } from '@/cloud/graphql/client';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import { rememberCookHistory } from '@/testing/cookHistory';
import { closeDialogs, DialogStage, preloadDialogs } from '@/testing/DialogStage';
import { impatience, pressAgain } from '@/testing/doublePresses';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { makeShare, startSharingService } from '@/testing/sharingService';
import { startTestStore } from '@/testing/testStore';
import { Button } from '@/ui/design/controls/Button';
import { toasts } from '@/ui/design/toast/toasts';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Loaded before the tests' patience counts.
await preloadDialogs('EditAccessDrawer', 'RequestAccessDrawer');

type Drawer =
  | 'EditAccessDrawer'
  | 'ResendInviteDrawer'
  | 'RequestAccessDrawer'
  | 'InviteAccessDrawer'
  | 'ResendRequestDrawer'
  | 'RemoveSharedApplianceDrawer'
  | 'SharedDeviceLimitReachDrawer';

interface Start {
  drawer: Drawer;
  shares?: Parameters<typeof startSharingService>[0];
  /** Ann owns the hub. */
  userId?: 'ann' | 'bob';
  uniqueDevices?: Record<string, object>;
  uniqueProcesses?: Record<string, object>;
  onSuccess?: () => void;
}

async function open({
  drawer,
  shares = [makeShare()],
  userId = 'ann',
  uniqueDevices = {},
  uniqueProcesses = {},
  onSuccess,
}: Start) {
  const service = await startSharingService(shares);
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Auth: { user: { user_id: userId, email: `${userId}@example.com` } },
      Device: { uniqueDevices },
      Process: { uniqueProcesses },
    },
  });
  const props: DialogProps[Drawer] = { deviceId: 'hub', sharedDeviceId: 'S1', onSuccess };
  const closed = vi.fn();
  modalPortal.show(drawer, props).promise.then(closed);
  await expect.element(page.getByRole('heading').first()).toBeVisible();
  return { ...app, service, closed, sent: () => service.sent };
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const press = (name: string) => button(name).click();
const radio = (name: string) => page.getByRole('radio', { name: new RegExp(`^${name}`) });

const asked = {
  status: 'PENDING',
  requester_id: 'bob',
  requester_email: 'bob@example.com',
  accepter_id: 'ann',
  accepter_email: 'ann@example.com',
} as const;

test.each([
  ['the role that it shows', 'CONTROL', undefined, 'CONTROL'],
  ['limited access, where nobody asked for more', null, undefined, 'VIEW'],
  ['the role that the owner chooses', null, 'Full Access', 'CONTROL'],
] as const)('a request is approved with %s', async (_, permission, choice, expected) => {
  const { sent, closed } = await open({
    drawer: 'RequestAccessDrawer',
    shares: [makeShare({ ...asked, permission })],
  });
  await expect.element(page.getByText(/^Shared with/)).toBeVisible();
  if (choice) await radio(choice).click();
  await expect.element(radio(expected === 'CONTROL' ? 'Full Access' : 'Limited Access')).toBeChecked();
  await press('Approve');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(sent()).toEqual([['SharedDeviceAccept', { shared_device_id: 'S1', permission: expected }]]);
});

test('a role is saved once it is another one, and a refusal leaves the drawer open', async () => {
  const { service, sent, closed } = await open({ drawer: 'EditAccessDrawer' });
  await expect.element(page.getByText('bob@example.com')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
  await radio('Limited Access').click();
  await radio('Full Access').click();
  await expect.element(button('Save')).toBeDisabled();

  await radio('Limited Access').click();
  service.refuse = () => 'The cloud is away';
  const show = vi.spyOn(toasts, 'show');
  await press('Save');
  await expect
    .poll(() => show.mock.lastCall?.[0])
    .toMatchObject({ text1: 'Failed to update access', text2: 'The cloud is away' });
  expect(closed).not.toHaveBeenCalled();

  service.refuse = () => undefined;
  await press('Save');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(sent().at(-1)).toEqual(['UpdateRole', { shared_device_id: 'S1', permission: 'VIEW' }]);
});

test('access is revoked after a question, which says why it could not be', async () => {
  const { service, sent, closed } = await open({ drawer: 'EditAccessDrawer' });
  await expect.element(page.getByText('bob@example.com')).toBeVisible();
  service.refuse = () => 'The cloud is away';
  await press('Revoke Access');
  await expect.element(page.getByText(/remove access to Family hub from bob@example\.com/)).toBeVisible();
  await press('Remove');
  await expect.element(page.getByRole('alert')).toHaveTextContent('The cloud is away');
  service.refuse = () => undefined;
  await press('Remove');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(sent().at(-1)).toEqual(['SharedDeviceRemove', { shared_device_id: 'S1' }]);
  await expect.element(page.getByText(/remove access/)).not.toBeInTheDocument();
});

const lamb = 'Leg of Lamb';
const ofHub = { steak: { deviceId: 'hub', name: 'Steak' }, lamb: { deviceId: 'hub', name: lamb } };
/** A recipe that another phone leads. */
const ofPot = { operating_state: OPERATING_STATE.COOKING, session_id: 'lamb', name: lamb };

test.each([
  ['EditAccessDrawer', 'TV12-4D-HUB', ofHub, {}],
  ['SharedDeviceLimitReachDrawer', 'TP21-6-WIFI', {}, ofPot],
] as const)(
  'the owner hears what somebody cooks whose access is about to end (%s, %s)',
  async (drawer, model_number, uniqueProcesses, state) => {
    const hub = { device_id: 'hub', device: { model_number }, state };
    await open({ drawer, uniqueDevices: { hub }, uniqueProcesses });
    rememberCookHistory('steak', { starter: 'ann', joined: ['bob'] });
    rememberCookHistory('lamb', { starter: 'bob', joined: [] });
    if (drawer === 'EditAccessDrawer') await press('Revoke Access');
    else {
      await page.getByRole('checkbox').click();
      await press('Remove User');
    }
    const question = page.getByText(/from bob@example\.com\? Bob Roe is cooking “Leg of Lamb”/);
    await expect.element(question).toBeVisible();
  },
);

test.each([
  ['ResendRequestDrawer', 'bob', 'Cancel Request', asked],
  ['ResendInviteDrawer', 'ann', 'Delete Invite', { status: 'PENDING' }],
  ['RequestAccessDrawer', 'ann', 'Approve', asked],
  ['InviteAccessDrawer', 'bob', 'Accept', { status: 'PENDING' }],
] as const)('%s answers no question that was accepted meanwhile', async (drawer, userId, answer, share) => {
  const { service, sent, closed } = await open({ drawer, userId, shares: [makeShare(share)] });
  await expect.element(button(answer)).toBeVisible();
  service.shares = [makeShare({ ...share, status: 'ACCEPTED' })];
  refetchSharedDevices(graphqlClient);
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(sent()).toEqual([]);
});

const invited = { status: 'PENDING' } as const;

test.each([
  ['ResendRequestDrawer', 'bob', 'Cancel Request', asked],
  ['RequestAccessDrawer', 'ann', 'Decline', asked],
  ['InviteAccessDrawer', 'bob', 'Decline', invited],
] as const)('%s takes no answer from who presses its row again', async (drawer, userId, name, share) => {
  const service = await startSharingService([makeShare(share)]);
  const { store } = startTestStore({ state: { Auth: { user: { user_id: userId } } } });
  const show = () => modalPortal.show(drawer, { deviceId: 'hub', sharedDeviceId: 'S1' });
  renderView(
    <DialogStage store={store}>
      {/* As low as the last button of a drawer. */}
      <Button variant="primary" onPress={show} style={{ position: 'absolute', bottom: 24, width: '100%' }}>
        Row
      </Button>
    </DialogStage>,
  );
  await pressAgain(button('Row'), impatience, () => button(name).click({ trial: true }));
  expect(service.sent).toEqual([]);
  await closeDialogs();
});

test.each([
  ['ResendRequestDrawer', 'bob', 'Cancel Request', asked],
  ['ResendInviteDrawer', 'ann', 'Delete Invite', invited],
  ['RequestAccessDrawer', 'ann', 'Approve', asked],
  ['InviteAccessDrawer', 'bob', 'Accept', invited],
] as const)('%s goes when the other person has said no', async (drawer, userId, name, share) => {
  const { service, closed } = await open({ drawer, userId, shares: [makeShare(share)] });
  await expect.element(page.getByText('Family hub')).toBeVisible();
  await expect.element(button(name)).toBeVisible();
  service.shares = [];
  refetchSharedDevices(graphqlClient);
  await expect.poll(() => closed.mock.calls.length).toBe(1);
});

test.each([
  ['an invitation that is accepted', 'ResendInviteDrawer', 'Delete Invite', 'PENDING', [makeShare()]],
  ['the access of somebody who leaves', 'EditAccessDrawer', 'Revoke Access', 'ACCEPTED', []],
] as const)('nobody takes back %s while they are asked', async (_, drawer, takeBack, status, shares) => {
  const { service, closed } = await open({ drawer, shares: [makeShare({ status })] });
  await press(takeBack);
  const question = page.getByText(/^Are you sure/);
  await expect.element(question).toBeVisible();
  service.shares = [...shares];
  refetchSharedDevices(graphqlClient);
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  await expect.element(question).not.toBeInTheDocument();
});

test('an accepted invitation brings the appliance, and is seen to be accepted', async () => {
  const { actions, sent, closed } = await open({
    drawer: 'InviteAccessDrawer',
    shares: [makeShare({ status: 'PENDING' })],
    userId: 'bob',
  });
  await expect.element(page.getByText('Shared by Ann Doe')).toBeVisible();
  const goOn = holdTimers(1000);
  await press('Accept');
  await press('Accepted');
  expect(closed).not.toHaveBeenCalled();
  goOn();
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(sent()).toEqual([['SharedDeviceAccept', { shared_device_id: 'S1' }]]);
  expect(actions).toContainEqual(
    expect.objectContaining({
      type: 'DEVICE_SYNC_SHARED_DEVICES',
      payload: { shouldReconnectIot: true },
    }),
  );
});

test('a person who has the most appliances already can only decline', async () => {
  const { sent, closed } = await open({
    drawer: 'InviteAccessDrawer',
    shares: [makeShare({ status: 'PENDING' })],
    userId: 'bob',
    uniqueDevices: Object.fromEntries(Array.from({ length: 7 }, (_, index) => [`own${index}`, {}])),
  });
  await press('Accept');
  const limit = page.getByText(/7 appliance/);
  await expect.element(limit).toBeVisible();
  expect([sent(), closed.mock.calls]).toEqual([[], []]);
});

test.each([
  ['takes it off the phone', { hub: { role: 'VIEW', shared_device_id: 'S1' } }, 1],
  ['leaves it to the notice that came first', {}, 0],
])('giving an appliance back %s', async (_, uniqueDevices, removals) => {
  const onSuccess = vi.fn();
  const { actions, closed } = await open({
    drawer: 'RemoveSharedApplianceDrawer',
    userId: 'bob',
    uniqueDevices,
    onSuccess,
  });
  await press('Remove Appliance');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(onSuccess).toHaveBeenCalledOnce();
  expect(actions.filter(({ type }) => type === 'DEVICES_REMOVE_DEVICE')).toHaveLength(removals);
});

test('at the limit several people can be removed, also when the first attempt reaches only some', async () => {
  const people = ['bob', 'cy', 'dee', 'eve'].map((name) =>
    makeShare({ shared_device_id: name, accepter_id: name, accepter_email: `${name}@example.com` }),
  );
  const { service, sent, closed } = await open({ drawer: 'SharedDeviceLimitReachDrawer', shares: people });
  const person = (name: string) => page.getByRole('checkbox', { name: `${name}@example.com` });
  await expect.element(person('bob')).toBeVisible();
  await expect.element(button('Remove User')).toBeDisabled();
  await person('eve').click();
  await person('cy').click();
  await press('Remove User');
  await expect.element(page.getByText(/from cy@example\.com, eve@example\.com/)).toBeVisible();

  service.refuse = (_, { shared_device_id }) => (shared_device_id === 'cy' ? 'The cloud is away' : undefined);
  await press('Remove');
  await expect.element(page.getByRole('alert')).toHaveTextContent('The cloud is away');
  // The list follows at once, and the service knows nothing of a share that has gone.
  await expect.element(person('eve')).not.toBeInTheDocument();
  service.refuse = (_, { shared_device_id }) => (shared_device_id === 'eve' ? 'No such share' : undefined);
  await press('Remove');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(sent().map(([, { shared_device_id }]) => shared_device_id)).toEqual(['eve', 'cy', 'eve', 'cy']);
});
