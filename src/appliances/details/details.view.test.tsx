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
import { bob, DEVICE_ID, openDetails, records } from './testing';

afterEach(closeDialogs);

const own = { deviceId: DEVICE_ID };
const row = (name: string | RegExp) => page.getByRole('button', { name });
const answer = (name: string) => page.getByRole('dialog').getByRole('button', { name });
const see = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();
const dontSee = (text: string | RegExp) => expect.element(page.getByText(text)).not.toBeInTheDocument();
const pending = { status: SharedDeviceStatus.Pending };

const readSections = () =>
  page
    .getByRole('heading')
    .elements()
    .map(({ textContent }) => textContent);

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
  const system = { has_new_update: 0 };
  await openDetails({ record: { ...records[kind], role, system }, user: bob, shares: [{}] });
  await expect.element(row(usable)).toBeEnabled();
  // What the cloud sends in place of "no" is not to be read.
  await dontSee(/^0$/);
  await expect.poll(() => readSections().slice(-sections.length)).toEqual(sections);
  await dontSee(missing);
  // Only the owner names an appliance.
  expect(row(/^Name/).elements()).toHaveLength(role === 'OWNER' ? 1 : 0);
  if (role !== 'OWNER') await see('ann@example.com');
});

test.each([
  ['3 live ones', [{}, {}, pending, { ...pending, expired_at: null }], 'ApplianceInvite'],
  ['4 live ones', [{}, {}, pending, pending], 'ApplianceDetails'],
])('with %s an appliance is shared or not', async (_, shares, screen) => {
  await openDetails({ record: records.oven, shares });
  await see('Share Appliance');
  await expect.element(page.getByText('bob@example.com').first()).toBeVisible();
  await row(/^Share Appliance/).click();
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
])('somebody is shown as "%s", and a press leads on', async (description, share, button) => {
  const { service } = await openDetails({ record: records.hub, shares: [share] });
  await see(description);
  await row(/^bob@example.com/).click();
  await expect.element(row(new RegExp(button, 'i'))).toBeVisible();
  dialogs.hideAll();

  service.shares = [];
  service.listeners.get('onSharedDeviceRemoved S1')?.();
  await dontSee('bob@example.com');
});

test('a cooker that can’t be shared yet asks for its update', async () => {
  await openDetails({ record: records.cooker });
  await row(/^Share Appliance/).click();
  await see('Update Firmware?');
  await row('Update').click();
  await expect.poll(() => JSON.stringify(getCurrentRoute())).toContain('FirmwareUpdateFromMore');
});

const removeFailure = Errors.ServerError({ translationKey: 'errors:device.failedToRemove' }).promiseError;
const resetFailure = Errors.ServerError({ translationKey: 'errors:device.failedToReset' }).promiseError;
const idle = { loading: false, data: null, error: null };

test('an oven is taken off the account, and its details close once', async () => {
  const earlier = { ...idle, ...own, data: {} };
  const {
    dispatch,
    actions: dispatched,
    getRootScreens,
  } = await openDetails({
    record: records.oven,
    state: { removeDeviceState: earlier, resetDeviceState: { ...idle, ...own, error: resetFailure } },
  });
  await row('Remove From My Account').click();
  await answer('Remove').click();
  await expect.poll(() => dispatched).toContainEqual(actions.removeDevice(own));
  await see('Removing...');
  await expect.element(row(/^Display Brightness/)).toBeDisabled();

  // Another appliance goes meanwhile.
  const other = { deviceId: 'other' };
  dispatch(actions.removeDevice(other));
  dispatch(withMeta(actions.removeDeviceSuccess(), other));
  await wait(100);
  await see('Removing...');

  dispatch(withMeta(actions.removeDeviceFailed(removeFailure), own));
  await expect.element(page.getByText(/^Failed to remove/)).toBeInViewport({ ratio: 1 });
  await see('Remove From My Account');
  dispatch(actions.removeDevice(own));
  dispatch(actions.deleteDevice(DEVICE_ID));
  await see('Removing...');
  dispatch(withMeta(actions.removeDeviceSuccess(), own));
  await expect.poll(getRootScreens).toEqual(['Main', 'ApplianceView']);
  await wait(100);
  expect(getRootScreens()).toEqual(['Main', 'ApplianceView']);
});

test('an oven says why it couldn’t be reset, also when it is asked again', async () => {
  const { dispatch, getRootScreens } = await openDetails({
    record: records.oven,
    params: { popToTop: true },
  });
  await row('Reset to Factory Default').click();
  await answer('Reset').click();
  await see('Resetting...');
  dispatch(withMeta(actions.resetDeviceFailed(resetFailure), own));
  // The question that goes down may say it, too.
  await expect.element(page.getByText(/^Failed to reset/).first()).toBeVisible();
  await row('Reset to Factory Default').click();
  await expect.element(page.getByRole('alert').getByText(/^Failed to reset/)).toBeVisible();
  await answer('Reset').click();
  dispatch(withMeta(actions.resetDeviceSuccess(), own));
  await expect.poll(getRootScreens).toEqual(['Main']);
});

test('a guest who loses access sees no owner’s details, and leaves', async () => {
  const { dispatch, getRootScreens } = await openDetails({
    record: { ...records.hub, role: 'VIEW' },
    user: bob,
    shares: [{}],
  });
  await see('SHARED APPLIANCE');
  dispatch(actions.removeDevice(own));
  dispatch(actions.deleteDevice(DEVICE_ID));
  await wait(100);
  await see('SHARED APPLIANCE');
  await expect.element(page.getByRole('heading', { name: 'Grill Quill' })).toBeVisible();
  dispatch(withMeta(actions.removeDeviceSuccess(), own));
  await expect.poll(getRootScreens).toEqual(['Main', 'ApplianceView']);
});

test('a guest gives an appliance back, and its details close once', async () => {
  const {
    dispatch,
    actions: dispatched,
    service,
    getRootScreens,
  } = await openDetails({
    record: { ...records.oven, role: 'CONTROL', shared_device_id: 'S1' },
    user: bob,
    shares: [{}],
  });
  await row(/^Shared By/).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Remove Appliance' }).click();
  await expect.poll(getRootScreens).toEqual(['Main', 'ApplianceView']);
  expect(service.sent).toMatchObject([['SharedDeviceRemove', { shared_device_id: 'S1' }]]);
  await expect.poll(() => dispatched).toContainEqual(actions.removeDevice(own));
  dispatch(actions.deleteDevice(DEVICE_ID));
  dispatch(withMeta(actions.removeDeviceSuccess(), own));
  await wait(100);
  expect(getRootScreens()).toEqual(['Main', 'ApplianceView']);
});

test('nobody is sent to look for a dehydrator among the cookers', async () => {
  await openDetails({ record: { device: { model_number: 'TP24-SQ-WIFI' } } });
  await expect.element(page.getByRole('heading', { name: 'Dehydrator' })).toBeVisible();
  await expect.element(row('Remove From My Account')).toBeEnabled();
  await dontSee('Connect to make changes');
});

test('a new version is looked for while the appliance can be reached, and only then', async () => {
  const record = { ...records.oven, is_wifi_connected: 0, system: {} };
  const { dispatch, actions: dispatched } = await openDetails({ record });
  const checks = () => dispatched.filter(({ type }) => type === 'DEVICE_CHECK_FOR_UPDATE');
  await row('Connect to make changes').click();
  await expect.poll(() => dispatched).toContainEqual(actions.connect({ ...own, modelNumber: 'TV11' }));
  expect(checks()).toEqual([]);
  dispatch(actions.updateDevice({ ...own, device: { is_wifi_connected: 1 } }));
  await expect.poll(checks).toEqual([actions.checkForUpdate(own)]);
  dispatch(actions.updateDevice({ ...own, device: { system: { has_new_update: true } } }));
  await see('Update Available');
  await dontSee('Connect to make changes');
  dispatch(actions.updateDevice({ ...own, device: { device_state: 'DEV_STATE_OTA_IN_PROGRESS' } }));
  await see('Updating Firmware');
  await expect.element(row(/Oven Light/)).toBeDisabled();
  await expect.element(row(/^Firmware Version/)).toBeEnabled();
});
