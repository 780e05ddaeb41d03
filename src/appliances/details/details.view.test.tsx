/*
 * Tests the details of several kinds of appliances, as their owner and as a user with whom they
 * are shared. `openDetails` renders the app with a device record, a user and shares, and returns
 * the means to dispatch actions and to inspect the dispatched ones, the service and the open
 * screens. For removals and resets, the tests dispatch the outcomes themselves, which lets them
 * choose the order of events. Several tests check that the screen closes exactly once, since
 * closing again would also remove the screen below.
 */
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { wait } from '@/base/wait';
import { SharedDevicePermission, SharedDeviceStatus } from '@/cloud/graphql/enums';
import { getCurrentRoute } from '@/navigation/navigationService';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { closeDialogs } from '@/testing/DialogStage';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { applianceRecords, bob, DEVICE_ID, openDetails } from './testing';

// A dialog that a test leaves open would cover the page in the next test.
afterEach(closeDialogs);

/**
 * Used both as the payload of actions and as the meta data that ties an outcome to its appliance.
 */
const own = { deviceId: DEVICE_ID };
const row = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * Searches within the dialog, because rows on the page behind it can have similar names.
 */
const answer = (name: string) => page.getByRole('dialog').getByRole('button', { name });
const see = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();
/**
 * Retries until the text is gone, so it can follow directly after an action that removes the text.
 */
const dontSee = (text: string | RegExp) => expect.element(page.getByText(text)).not.toBeInTheDocument();
const pending = { status: SharedDeviceStatus.Pending };

const readSections = () =>
  page
    .getByRole('heading')
    .elements()
    .map(({ textContent }) => textContent);

// Each case names a record, a role, the expected headings, a row that can be used and a text that
// must not appear. The missing text belongs to another role or to another kind of appliance.
test.each([
  [
    'hub',
    'OWNER',
    ['MY APPLIANCE', 'SHARE', 'APPLIANCE DETAILS', 'APPLIANCE SETTINGS'],
    /^Volume/,
    'Remove Appliance',
  ],
  [
    'hub',
    'VIEW',
    ['SHARED APPLIANCE', 'APPLIANCE DETAILS', 'APPLIANCE SETTINGS'],
    /^Probe Management/,
    'Share Appliance',
  ],
  [
    'oven',
    'OWNER',
    ['My Appliance', 'Share', 'Appliance Details', 'Appliance Settings'],
    /^Sound and Vibration/,
    'Volume',
  ],
  [
    'oven',
    'CONTROL',
    ['Shared Appliance', 'Appliance Details', 'Appliance Settings'],
    /^Firmware Version/,
    'Reset to Factory Default',
  ],
] as const)('the details of a %s for %s', async (kind, role, sections, usable, missing) => {
  // React renders the number in an expression such as `0 && <Row />`, whereas it renders nothing
  // for false.
  const system = { has_new_update: 0 };
  // The user is the same for each role, so the differences come from the role in the record.
  await openDetails({ record: { ...applianceRecords[kind], role, system }, user: bob, shares: [{}] });
  await expect.element(row(usable)).toBeEnabled();
  // The cloud sends 0 instead of false. The number must not be shown.
  await dontSee(/^0$/);
  // The title of the page is a heading as well, so only the last ones are compared. For an owner
  // these are the last four, and an additional section among them would shift the result and fail
  // the test.
  await expect.poll(() => readSections().slice(-sections.length)).toEqual(sections);
  await dontSee(missing);
  // Only the owner can rename an appliance.
  expect(row(/^Name/).elements()).toHaveLength(role === 'OWNER' ? 1 : 0);
  if (role !== 'OWNER') await see('ann@example.com');
});

// A pending share without an end isn't active. The first case therefore has 2 accepted and 1
// pending, which makes 3 and leaves room for one more, while the second has 2 + 2 = 4 and has
// reached the limit.
test.each([
  ['3 active shares', [{}, {}, pending, { ...pending, expired_at: null }], 'ApplianceInvite'],
  ['4 active shares', [{}, {}, pending, pending], 'ApplianceDetails'],
])('with %s, the share button opens the invitation or reports the limit', async (_, shares, screen) => {
  await openDetails({ record: applianceRecords.oven, shares });
  await see('Share Appliance');
  await expect.element(page.getByText('bob@example.com').first()).toBeVisible();
  await row(/^Share Appliance/).click();
  // At the limit, the route doesn't change, so the route alone couldn't show that the press had
  // any effect.
  if (screen === 'ApplianceDetails') await see('Limit Reached');
  await expect.poll(() => getCurrentRoute()?.name).toBe(screen);
});

test.each([
  ['Limited Access', { permission: SharedDevicePermission.View }, 'Revoke Access'],
  ['Invite Sent', pending, 'Resend Invite'],
  [
    'Requested',
    { ...pending, requester_id: 'bob', requester_email: bob.email, accepter_id: 'ann' },
    'Approve',
  ],
])(
  'another user is shown as "%s", and a press opens the possible actions',
  async (description, share, button) => {
    const { service } = await openDetails({ record: applianceRecords.hub, shares: [share] });
    await see(description);
    await row(/^bob@example.com/).click();
    await expect.element(row(new RegExp(button, 'i'))).toBeVisible();
    // Close the actions before checking that the address disappears, as they might show it too.
    dialogs.hideAll();

    // Emptied before the event is sent, so that whatever is loaded in response no longer contains
    // the share. Without a registered listener nothing would happen, and the check below would
    // fail.
    service.shares = [];
    service.listeners.get('onSharedDeviceRemoved S1')?.();
    await dontSee('bob@example.com');
  },
);

test('sharing a cooker with old firmware first requires an update', async () => {
  await openDetails({ record: applianceRecords.cooker });
  await row(/^Share Appliance/).click();
  await see('Update Firmware?');
  await row('Update').click();
  // Compares the serialized route, so the screen's name is also found within nested params.
  await expect.poll(() => JSON.stringify(getCurrentRoute())).toContain('FirmwareUpdateFromMore');
});

const removeFailure = Errors.ServerError({ translationKey: 'errors:device.failedToRemove' }).promiseError;
const resetFailure = Errors.ServerError({ translationKey: 'errors:device.failedToReset' }).promiseError;
/**
 * An operation that isn't running and has no outcome. Tests override single fields.
 */
const idle = { loading: false, data: null, error: null };

test('an oven can be removed from the account, and its details then close only once', async () => {
  // A removal of the same appliance that has already succeeded. If the screen took this for a new
  // outcome, it would close before the first press.
  const earlier = { ...idle, ...own, data: {} };
  const {
    dispatch,
    actions: dispatched,
    getRootScreens,
  } = await openDetails({
    record: applianceRecords.oven,
    state: { removeDeviceState: earlier, resetDeviceState: { ...idle, ...own, error: resetFailure } },
  });
  await row('Remove From My Account').click();
  await answer('Remove').click();
  await expect.poll(() => dispatched).toContainEqual(actions.removeDevice(own));
  await see('Removing...');
  await expect.element(row(/^Display Brightness/)).toBeDisabled();

  // Remove another appliance at the same time. This must not affect the first one.
  const other = { deviceId: 'other' };
  dispatch(actions.removeDevice(other));
  dispatch(withMeta(actions.removeDeviceSuccess(), other));
  // `see` passes at once if the text is there. The pause gives a mistaken reaction to the other
  // appliance's outcome time to appear.
  await wait(100);
  await see('Removing...');

  dispatch(withMeta(actions.removeDeviceFailed(removeFailure), own));
  // The full message has to be within the viewport without scrolling, although the button is at
  // the end of a long list.
  await expect.element(page.getByText(/^Failed to remove/)).toBeInViewport({ ratio: 1 });
  await see('Remove From My Account');
  dispatch(actions.removeDevice(own));
  // The record leaves the store before the success is reported. The screen has to stay open and
  // show the progress in between.
  dispatch(actions.deleteDevice(DEVICE_ID));
  await see('Removing...');
  dispatch(withMeta(actions.removeDeviceSuccess(), own));
  await expect.poll(getRootScreens).toEqual(['Main', 'ApplianceView']);
  // Closing a second time would also remove `ApplianceView`, possibly a moment later, so the
  // screens are checked again after a pause.
  await wait(100);
  expect(getRootScreens()).toEqual(['Main', 'ApplianceView']);
});

test("an oven's failed reset shows the reason, also in the next confirmation", async () => {
  const { dispatch, getRootScreens } = await openDetails({
    record: applianceRecords.oven,
    params: { popToTop: true },
  });
  await row('Reset to Factory Default').click();
  await answer('Reset').click();
  await see('Resetting...');
  // The outcome carries the appliance's id as meta data, which is how the screen recognizes it as
  // its own.
  dispatch(withMeta(actions.resetDeviceFailed(resetFailure), own));
  // Take the first match, because the dialog that is closing may contain this text, too.
  await expect.element(page.getByText(/^Failed to reset/).first()).toBeVisible();
  await row('Reset to Factory Default').click();
  // The role `alert` distinguishes this message from the same text elsewhere on the page.
  await expect.element(page.getByRole('alert').getByText(/^Failed to reset/)).toBeVisible();
  await answer('Reset').click();
  dispatch(withMeta(actions.resetDeviceSuccess(), own));
  // With `popToTop`, a success leads back to `Main`. Without it, `ApplianceView` would remain
  // open, as after the removal above.
  await expect.poll(getRootScreens).toEqual(['Main']);
});

test("a user who loses access to a shared appliance never sees the owner's options, and the screen closes", async () => {
  const { dispatch, getRootScreens } = await openDetails({
    record: { ...applianceRecords.hub, role: 'VIEW' },
    user: bob,
    shares: [{}],
  });
  await see('SHARED APPLIANCE');
  dispatch(actions.removeDevice(own));
  // The role disappears together with the record, and an appliance without a role counts as the
  // user's own. The screen must keep showing what it last knew until the success closes it.
  dispatch(actions.deleteDevice(DEVICE_ID));
  await wait(100);
  await see('SHARED APPLIANCE');
  await expect.element(page.getByRole('heading', { name: 'Grill Quill' })).toBeVisible();
  dispatch(withMeta(actions.removeDeviceSuccess(), own));
  await expect.poll(getRootScreens).toEqual(['Main', 'ApplianceView']);
});

test('a user can stop using a shared appliance, and its details close only once', async () => {
  const {
    dispatch,
    actions: dispatched,
    service,
    getRootScreens,
  } = await openDetails({
    record: { ...applianceRecords.oven, role: 'CONTROL', shared_device_id: 'S1' },
    user: bob,
    shares: [{}],
  });
  await row(/^Shared By/).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Remove Appliance' }).click();
  // The screen closes after the service has been told, before the removal from the store is
  // reported as done.
  await expect.poll(getRootScreens).toEqual(['Main', 'ApplianceView']);
  expect(service.sent).toMatchObject([['SharedDeviceRemove', { shared_device_id: 'S1' }]]);
  await expect.poll(() => dispatched).toContainEqual(actions.removeDevice(own));
  // The late deletion and success concern a screen that has already closed. They must not close
  // `ApplianceView` in its place.
  dispatch(actions.deleteDevice(DEVICE_ID));
  dispatch(withMeta(actions.removeDeviceSuccess(), own));
  await wait(100);
  expect(getRootScreens()).toEqual(['Main', 'ApplianceView']);
});

test("a dehydrator's details don't offer a connection", async () => {
  await openDetails({ record: { device: { model_number: 'TP24-SQ-WIFI' } } });
  // Wait for the title and a usable row, so that the absence of the connect button is checked on a
  // rendered page.
  await expect.element(page.getByRole('heading', { name: 'Dehydrator' })).toBeVisible();
  await expect.element(row('Remove From My Account')).toBeEnabled();
  await dontSee('Connect to make changes');
});

test('the app checks for new firmware only while the appliance is connected', async () => {
  const record = { ...applianceRecords.oven, is_wifi_connected: 0, system: {} };
  const { dispatch, actions: dispatched } = await openDetails({ record });
  // A function, because the list of dispatched actions keeps growing and has to be filtered anew
  // for each check.
  const checks = () => dispatched.filter(({ type }) => type === 'DEVICE_CHECK_FOR_UPDATE');
  await row('Connect to make changes').click();
  await expect.poll(() => dispatched).toContainEqual(actions.connect({ ...own, modelNumber: 'TV11' }));
  expect(checks()).toEqual([]);
  dispatch(actions.updateDevice({ ...own, device: { is_wifi_connected: 1 } }));
  // Exactly one check is expected, although the connection was requested earlier and the record
  // has changed since.
  await expect.poll(checks).toEqual([actions.checkForUpdate(own)]);
  dispatch(actions.updateDevice({ ...own, device: { system: { has_new_update: true } } }));
  await see('Update Available');
  await dontSee('Connect to make changes');
  // During the update the oven's settings are locked, but the row with the firmware version can
  // still be pressed.
  dispatch(actions.updateDevice({ ...own, device: { device_state: 'DEV_STATE_OTA_IN_PROGRESS' } }));
  await see('Updating Firmware');
  await expect.element(row(/Oven Light/)).toBeDisabled();
  await expect.element(row(/^Firmware Version/)).toBeEnabled();
});
