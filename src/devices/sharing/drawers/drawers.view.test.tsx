/*
 * Tests the sharing drawers in a browser, against a sharing service that runs inside the test.
 * `open` starts that service, renders the app for one user, shows a drawer and returns the means
 * to observe it: `sent` lists the requests that reached the service, and `closed` is called when
 * the dialog's promise resolves. The tests then press buttons, let the service refuse requests, or
 * change its shares and refetch. Most effects arrive later, so the tests poll for `closed` before
 * they look at what was sent.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { graphqlClient } from '@/cloud/graphql/client';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import { cacheCookHistory } from '@/testing/cookHistory';
import { closeDialogs, DialogStage, preloadDialogs } from '@/testing/DialogStage';
import { pressAgain, repeatedPressesMs } from '@/testing/doublePresses';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { makeShare, startSharingService } from '@/testing/sharingService';
import { startTestStore } from '@/testing/testStore';
import { Button } from '@/ui/design/controls/Button';
import { toasts } from '@/ui/design/toast/toasts';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Loaded here, so that loading doesn't count towards the tests' time limits.
await preloadDialogs('EditAccessDrawer', 'RequestAccessDrawer');

/**
 * These names are also keys of `DialogProps`, so `open` can build one props object for whichever
 * drawer is asked for.
 */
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
  /**
   * What the service holds at the start. The default share stands for access that has already been
   * accepted.
   */
  shares?: Parameters<typeof startSharingService>[0];
  /** The user who opens the drawer. Ann owns the hub. */
  userId?: 'ann' | 'bob';
  /**
   * The user's own appliances by device ID. If empty, what a drawer shows about the hub has to
   * come from the share.
   */
  uniqueDevices?: Record<string, object>;
  /**
   * Running cooks of this phone, by session ID.
   */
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
  // The service has to be there before the app renders and the drawer asks for its share.
  const service = await startSharingService(shares);
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Auth: { user: { user_id: userId, email: `${userId}@example.com` } },
      Device: { uniqueDevices },
      Process: { uniqueProcesses },
    },
  });
  // All drawers get the same IDs, so the shares of a test must fit `hub` and, for a drawer about a
  // single share, `S1`.
  const props: DialogProps[Drawer] = { deviceId: 'hub', sharedDeviceId: 'S1', onSuccess };
  const closed = vi.fn();
  modalPortal.show(drawer, props).promise.then(closed);
  // A visible heading only shows that a dialog is open. Tests that depend on the share wait for
  // its texts or buttons as well.
  await expect.element(page.getByRole('heading').first()).toBeVisible();
  // `sent` is a function, so that each call reads the service's list at that moment.
  return { ...app, service, closed, sent: () => service.sent };
}

/**
 * Without `exact`, a name also matches as a part of a longer one: “Remove” would find “Remove
 * User” too, and “Accept” would find “Accepted”.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const press = (name: string) => button(name).click();
/**
 * The accessible name continues with the role's description, so only its start is compared.
 */
const radio = (name: string) => page.getByRole('radio', { name: new RegExp(`^${name}`) });

/**
 * Bob asks for access to Ann's hub, so Ann is the one who accepts. In an invitation Bob is the
 * accepter.
 */
const accessRequest = {
  status: 'PENDING',
  requester_id: 'bob',
  requester_email: 'bob@example.com',
  accepter_id: 'ann',
  accepter_email: 'ann@example.com',
} as const;

// Columns: title, role in the request, radio button that the owner presses, and role that must be
// sent. In the second row the request has no role and nothing is pressed, so VIEW is expected.
test.each([
  ['the requested role', 'CONTROL', undefined, 'CONTROL'],
  ['limited access if no role was requested', null, undefined, 'VIEW'],
  ['the role that the owner chooses', null, 'Full Access', 'CONTROL'],
] as const)('a request is approved with %s', async (_, permission, choice, expected) => {
  const { sent, closed } = await open({
    drawer: 'RequestAccessDrawer',
    shares: [makeShare({ ...accessRequest, permission })],
  });
  // This text contains the other user's name, so it can't appear before the share has loaded.
  await expect.element(page.getByText(/^Shared with/)).toBeVisible();
  if (choice) await radio(choice).click();
  await expect.element(radio(expected === 'CONTROL' ? 'Full Access' : 'Limited Access')).toBeChecked();
  await press('Approve');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  // Comparing the whole list also proves that approving sends just one request.
  expect(sent()).toEqual([['SharedDeviceAccept', { shared_device_id: 'S1', permission: expected }]]);
});

test('a role can only be saved if it has changed, and a refusal keeps the drawer open', async () => {
  const { service, sent, closed } = await open({ drawer: 'EditAccessDrawer' });
  await expect.element(page.getByText('bob@example.com')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
  // Changing the role and changing it back must leave nothing to save. What counts is the
  // difference from the stored role, not whether a button was pressed.
  await radio('Limited Access').click();
  await radio('Full Access').click();
  await expect.element(button('Save')).toBeDisabled();

  await radio('Limited Access').click();
  // `refuse` returns the error text for a request that should fail, or `undefined` to let it
  // through.
  service.refuse = () => 'The cloud is away';
  // The spy must be in place before the press, or the toast could be missed.
  const show = vi.spyOn(toasts, 'show');
  await press('Save');
  await expect
    .poll(() => show.mock.lastCall?.[0])
    .toMatchObject({ text1: 'Failed to update access', text2: 'The cloud is away' });
  expect(closed).not.toHaveBeenCalled();

  service.refuse = () => undefined;
  await press('Save');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  // The refused attempt is in the list too, so only the last entry is compared.
  expect(sent().at(-1)).toEqual(['UpdateRole', { shared_device_id: 'S1', permission: 'VIEW' }]);
});

test('revoking access needs a confirmation, and shows the error if it fails', async () => {
  const { service, sent, closed } = await open({ drawer: 'EditAccessDrawer' });
  await expect.element(page.getByText('bob@example.com')).toBeVisible();
  service.refuse = () => 'The cloud is away';
  await press('Revoke Access');
  await expect.element(page.getByText(/remove access to Family hub from bob@example\.com/)).toBeVisible();
  await press('Remove');
  // Here the error appears inside the confirmation dialog, which stays open so that “Remove” can
  // be pressed again.
  await expect.element(page.getByRole('alert')).toHaveTextContent('The cloud is away');
  service.refuse = () => undefined;
  await press('Remove');
  // One confirmed removal closes both dialogs: the drawer's promise resolves, and below the
  // question has to be gone.
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  expect(sent().at(-1)).toEqual(['SharedDeviceRemove', { shared_device_id: 'S1' }]);
  await expect.element(page.getByText(/remove access/)).not.toBeInTheDocument();
});

const lamb = 'Leg of Lamb';
/**
 * The keys are the session IDs under which the test caches the cook histories.
 */
const hubCooks = { steak: { deviceId: 'hub', name: 'Steak' }, lamb: { deviceId: 'hub', name: lamb } };
/** State of a cooker that runs a recipe of another phone. */
const cookerState = { operating_state: OPERATING_STATE.COOKING, session_id: 'lamb', name: lamb };

// The two rows cover two sources for a running cook. In the first, the phone's own state lists the
// cooks; in the second that state is empty, and the cooker itself reports the session and its
// name.
test.each([
  ['EditAccessDrawer', 'TV12-4D-HUB', hubCooks, {}],
  ['SharedDeviceLimitReachDrawer', 'TP21-6-WIFI', {}, cookerState],
] as const)(
  'before revoking a user’s access, the owner is told what that user is cooking (%s, %s)',
  async (drawer, model_number, uniqueProcesses, state) => {
    const hub = { device_id: 'hub', device: { model_number }, state };
    await open({ drawer, uniqueDevices: { hub }, uniqueProcesses });
    // Bob has only joined the steak that Ann started, but he started the lamb himself. The
    // question must therefore name the lamb, although both cooks run on the hub in the first row.
    cacheCookHistory('steak', { starter: 'ann', joined: ['bob'] });
    cacheCookHistory('lamb', { starter: 'bob', joined: [] });
    if (drawer === 'EditAccessDrawer') await press('Revoke Access');
    else {
      // There is a single share, hence a single checkbox.
      await page.getByRole('checkbox').click();
      await press('Remove User');
    }
    const question = page.getByText(/from bob@example\.com\? Bob Roe is cooking “Leg of Lamb”/);
    await expect.element(question).toBeVisible();
  },
);

// Columns: drawer, user who opens it, a button that proves that the drawer shows the pending
// share, and the share itself.
test.each([
  ['ResendRequestDrawer', 'bob', 'Cancel Request', accessRequest],
  ['ResendInviteDrawer', 'ann', 'Delete Invite', { status: 'PENDING' }],
  ['RequestAccessDrawer', 'ann', 'Approve', accessRequest],
  ['InviteAccessDrawer', 'bob', 'Accept', { status: 'PENDING' }],
] as const)('%s closes if the share was accepted on another phone', async (drawer, userId, answer, share) => {
  const { service, sent, closed } = await open({ drawer, userId, shares: [makeShare(share)] });
  // The pending share must be on screen before the service changes. Otherwise the drawer might
  // load the accepted share straight away, and the change would not be tested.
  await expect.element(button(answer)).toBeVisible();
  service.shares = [makeShare({ ...share, status: 'ACCEPTED' })];
  refetchSharedDevices(graphqlClient);
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  // The drawer has to close without sending an answer of its own.
  expect(sent()).toEqual([]);
});

const invited = { status: 'PENDING' } as const;

test.each([
  ['ResendRequestDrawer', 'bob', 'Cancel Request', accessRequest],
  ['RequestAccessDrawer', 'ann', 'Decline', accessRequest],
  ['InviteAccessDrawer', 'bob', 'Decline', invited],
] as const)(
  '%s ignores a second press that was meant for the row that opened it',
  async (drawer, userId, name, share) => {
    // `open` isn't used here, because the drawer has to be opened by a press on a button whose
    // position the second press repeats.
    const service = await startSharingService([makeShare(share)]);
    const { store } = startTestStore({ state: { Auth: { user: { user_id: userId } } } });
    const show = () => modalPortal.show(drawer, { deviceId: 'hub', sharedDeviceId: 'S1' });
    renderView(
      <DialogStage store={store}>
        {/* This button is at the same position as the last button of a drawer. */}
        <Button variant="primary" onPress={show} style={{ position: 'absolute', bottom: 24, width: '100%' }}>
          Row
        </Button>
      </DialogStage>,
    );
    // The trial click waits until the drawer's button could be pressed, but doesn't press it. So
    // the drawer is known to be ready when the list of requests is checked.
    await pressAgain(button('Row'), repeatedPressesMs, () => button(name).click({ trial: true }));
    expect(service.sent).toEqual([]);
    // The drawer is still open, since its buttons ignored the press, and must not remain for the
    // next test.
    await closeDialogs();
  },
);

// The same drawers as in the test of acceptance, but here the share disappears instead of changing
// its status.
test.each([
  ['ResendRequestDrawer', 'bob', 'Cancel Request', accessRequest],
  ['ResendInviteDrawer', 'ann', 'Delete Invite', invited],
  ['RequestAccessDrawer', 'ann', 'Approve', accessRequest],
  ['InviteAccessDrawer', 'bob', 'Accept', invited],
] as const)(
  '%s closes when the other user has ended or declined the sharing',
  async (drawer, userId, name, share) => {
    const { service, closed } = await open({ drawer, userId, shares: [makeShare(share)] });
    await expect.element(page.getByText('Family hub')).toBeVisible();
    await expect.element(button(name)).toBeVisible();
    // An empty list is what the service returns once the other user has ended the sharing.
    service.shares = [];
    refetchSharedDevices(graphqlClient);
    await expect.poll(() => closed.mock.calls.length).toBe(1);
  },
);

// `status` is the share's state when the drawer opens, and the last column holds the shares after
// the change. The invitation goes from pending to accepted, whereas the accepted share vanishes.
test.each([
  ['an invitation that has been accepted', 'ResendInviteDrawer', 'Delete Invite', 'PENDING', [makeShare()]],
  ['the access of a user who has left', 'EditAccessDrawer', 'Revoke Access', 'ACCEPTED', []],
] as const)(
  'the confirmation dialog about %s closes automatically',
  async (_, drawer, buttonName, status, shares) => {
    const { service, closed } = await open({ drawer, shares: [makeShare({ status })] });
    await press(buttonName);
    const question = page.getByText(/^Are you sure/);
    await expect.element(question).toBeVisible();
    // The table is declared `as const`, so its arrays are readonly and are copied here.
    service.shares = [...shares];
    refetchSharedDevices(graphqlClient);
    await expect.poll(() => closed.mock.calls.length).toBe(1);
    // It isn't enough that the drawer closes: the question on top of it must go as well.
    await expect.element(question).not.toBeInTheDocument();
  },
);

test('accepting an invitation adds the appliance, and shows for a moment that it was accepted', async () => {
  const { actions, sent, closed } = await open({
    drawer: 'InviteAccessDrawer',
    shares: [makeShare({ status: 'PENDING' })],
    userId: 'bob',
  });
  await expect.element(page.getByText('Shared by Ann Doe')).toBeVisible();
  // Holding the timers keeps the drawer from closing by itself until the checks on its accepted
  // state are done.
  const releaseTimers = holdTimers(1000);
  await press('Accept');
  // A press on the button in its accepted state must neither close the drawer nor send a second
  // request, which is why a single request is expected below.
  await press('Accepted');
  expect(closed).not.toHaveBeenCalled();
  releaseTimers();
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  // Unlike the approval of a request, accepting an invitation sends no role.
  expect(sent()).toEqual([['SharedDeviceAccept', { shared_device_id: 'S1' }]]);
  expect(actions).toContainEqual(
    expect.objectContaining({
      type: 'DEVICE_SYNC_SHARED_DEVICES',
      payload: { shouldReconnectIot: true },
    }),
  );
});

test('a user with the maximum number of appliances can’t accept an invitation', async () => {
  const { sent, closed } = await open({
    drawer: 'InviteAccessDrawer',
    shares: [makeShare({ status: 'PENDING' })],
    userId: 'bob',
    uniqueDevices: Object.fromEntries(Array.from({ length: 7 }, (_, index) => [`own${index}`, {}])),
  });
  // The state holds seven appliances, own0 to own6. The button can still be pressed, but the press
  // leads to a message about the limit.
  await press('Accept');
  const limit = page.getByText(/7 appliance/);
  await expect.element(limit).toBeVisible();
  // Nothing may be sent, and the drawer stays open.
  expect([sent(), closed.mock.calls]).toEqual([[], []]);
});

// The last column is the expected number of actions that remove the appliance from the store. If
// it is no longer there, the drawer still has to close and report success, but without such an
// action.
test.each([
  ['removes it from the phone', { hub: { role: 'VIEW', shared_device_id: 'S1' } }, 1],
  ['changes nothing if it has been removed before', {}, 0],
])('giving up a shared appliance %s', async (_, uniqueDevices, removals) => {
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

test('at the limit several users can be removed, even if the first attempt only removes some', async () => {
  // Each share uses the person's name as its ID, so that the list of requests at the end can be
  // read as names.
  const people = ['bob', 'cy', 'dee', 'eve'].map((name) =>
    makeShare({ shared_device_id: name, accepter_id: name, accepter_email: `${name}@example.com` }),
  );
  const { service, sent, closed } = await open({ drawer: 'SharedDeviceLimitReachDrawer', shares: people });
  const userCheckbox = (name: string) => page.getByRole('checkbox', { name: `${name}@example.com` });
  await expect.element(userCheckbox('bob')).toBeVisible();
  await expect.element(button('Remove User')).toBeDisabled();
  // Eve is ticked before Cy on purpose: the question names them in the order of the list, but the
  // requests go out in the order of ticking.
  await userCheckbox('eve').click();
  await userCheckbox('cy').click();
  await press('Remove User');
  await expect.element(page.getByText(/from cy@example\.com, eve@example\.com/)).toBeVisible();

  // The first attempt removes Eve and fails for Cy, so the dialog has to stay open with the error.
  service.refuse = (_, { shared_device_id }) => (shared_device_id === 'cy' ? 'The cloud is away' : undefined);
  await press('Remove');
  await expect.element(page.getByRole('alert')).toHaveTextContent('The cloud is away');
  // Eve disappears from the list at once, because her access was removed. A second request to remove her is refused,
  // but must not count as a failure.
  await expect.element(userCheckbox('eve')).not.toBeInTheDocument();
  service.refuse = (_, { shared_device_id }) => (shared_device_id === 'eve' ? 'No such share' : undefined);
  await press('Remove');
  await expect.poll(() => closed.mock.calls.length).toBe(1);
  // Two attempts with two requests each. The dialog keeps the IDs with which it was opened, so the
  // second attempt includes Eve again.
  expect(sent().map(([, { shared_device_id }]) => shared_device_id)).toEqual(['eve', 'cy', 'eve', 'cy']);
});
