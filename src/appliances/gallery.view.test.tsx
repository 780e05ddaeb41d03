/*
 * Opens the appliance lists, the sharing drawers and the invitation page in French, and expects
 * the layout check to find no unexpected fault. `prepare` applies an appearance, starts the
 * sharing service with `shares` and caches a cook history. After that, a test renders the app with
 * `state` and brings up its views. The drawers in `open` are opened by id, so their ids must stay
 * in step with those in `shares` and `state`.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { cacheCookHistory } from '@/testing/cookHistory';
import { type Appearance, findLayoutFaults, setAppearance, switchToFrench } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { makeShare, startSharingService } from '@/testing/sharingService';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// The tests below find elements by French labels such as "Appareils", so they depend on this
// switch.
switchToFrench();
beforeEach(() => page.viewport(360, 640));

/**
 * Long and without spaces, so that it strains a view that is only 360 wide. The lists test also
 * uses it to recognize the faults that it accepts.
 */
const longEmail = 'marie-josephine.beaulieu-tremblay@laboratoire-culinaire.example.com';
const device = { name: 'Thermomètre du chalet de Marie-Joséphine' };
/**
 * Nobody is linked to this invitation yet: both the id and the person are null, which leaves only
 * the address to show.
 */
const invited = { status: 'PENDING', accepter_id: null, accepter: null, accepter_email: longEmail } as const;
const marie = {
  __typename: 'User',
  email: longEmail,
  first_name: 'Marie-Joséphine',
  last_name: 'Beaulieu-Tremblay',
};
/**
 * Marie is both owner and requester here. Together with `toAnn`, this makes an offer to Ann, who
 * is the signed-in user in `state`.
 */
const byMarie = { owner_id: 'marie', requester_id: 'marie', requester_email: longEmail, requester: marie };
const toAnn = { accepter_id: 'ann', accepter_email: 'ann@example.com' } as const;
const request = {
  status: 'PENDING',
  requester_id: 'marie',
  requester_email: longEmail,
  requester: marie,
} as const;

/**
 * Each share id is used by at least one drawer in `open`: "given" is edited and revoked, for
 * example, and "offered" is accepted or removed. If you rename an id, rename it there too.
 */
const shares = [
  makeShare({ shared_device_id: 'given', device, accepter_email: longEmail, accepter: marie }),
  makeShare({ shared_device_id: 'invited', device, ...invited }),
  makeShare({ shared_device_id: 'asked', device, ...request, ...toAnn, permission: null }),
  makeShare({
    shared_device_id: 'offered',
    device_id: 'oven',
    device,
    status: 'PENDING',
    ...byMarie,
    ...toAnn,
  }),
  makeShare({
    shared_device_id: 'wished',
    device_id: 'cooker',
    device: { model_number: 'TP21-6-WIFI', name: 'Cocotte' },
    owner_id: 'marie',
    status: 'PENDING',
    accepter_id: 'marie',
    accepter_email: longEmail,
  }),
];

/**
 * The entries run from top to bottom within one rendered app. The first two show a list and give
 * no dialog, while the others return the dialog that they opened. The tab that `shared` selects
 * isn't switched back before the drawers open.
 */
const open = {
  own: () => undefined,
  shared: () => page.getByRole('radio', { name: 'Partagés avec moi' }).click(),
  EditAccessDrawer: () => modalPortal.show('EditAccessDrawer', { deviceId: 'hub', sharedDeviceId: 'given' }),
  ResendInviteDrawer: () =>
    modalPortal.show('ResendInviteDrawer', { deviceId: 'hub', sharedDeviceId: 'invited' }),
  RequestAccessDrawer: () =>
    modalPortal.show('RequestAccessDrawer', { deviceId: 'hub', sharedDeviceId: 'asked' }),
  InviteAccessDrawer: () =>
    modalPortal.show('InviteAccessDrawer', { deviceId: 'oven', sharedDeviceId: 'offered' }),
  ResendRequestDrawer: () =>
    modalPortal.show('ResendRequestDrawer', { deviceId: 'cooker', sharedDeviceId: 'wished' }),
  RemoveSharedApplianceDrawer: () =>
    modalPortal.show('RemoveSharedApplianceDrawer', { deviceId: 'oven', sharedDeviceId: 'offered' }),
  SharedDeviceLimitReachDrawer: () => modalPortal.show('SharedDeviceLimitReachDrawer', { deviceId: 'hub' }),
  RevokeAccessModal: () =>
    modalPortal.show('RevokeAccessModal', {
      sharedDeviceId: 'given',
      email: longEmail,
      deviceName: device.name,
    }),
} as const;

const record = (device_id: string, model_number: string, device_name: string) => ({
  device_id,
  device: { model_number, device_name },
});
/**
 * Ann is signed in, and her id is the one in `toAnn`. The process "roast" has the same id as the
 * cook history that `prepare` caches, and "mine" is the appliance of the invitation test.
 */
const state = {
  Auth: { user: { user_id: 'ann', email: 'ann@example.com' } },
  Device: {
    uniqueDevices: {
      hub: record('hub', 'TV12-4D-HUB', device.name),
      mine: record('mine', 'TV11', 'Four'),
    },
  },
  Process: {
    uniqueProcesses: { roast: { deviceId: 'hub', name: 'Gigot d’agneau aux herbes de Provence' } },
  },
};

/** Each test takes several screenshots. */
const TIMEOUT_MS = 120_000;

/**
 * Large texts are only combined with the light theme, which makes three runs per test instead of
 * four.
 */
const cases: Appearance[] = [
  { theme: 'dark', size: 1 },
  { theme: 'light', size: 1 },
  { theme: 'light', size: 2 },
];

/**
 * Must be awaited before the app is rendered, so that the appearance and the shares are in place
 * by then. The returned function is bound to the appearance and adds a prefix: "own" is checked as
 * "sharing-own".
 */
async function prepare(appearance: Appearance) {
  setAppearance(appearance);
  await startSharingService(shares);
  cacheCookHistory('roast', { starter: 'bob', joined: [] });
  return (name: string) => findLayoutFaults(`sharing-${name}`, appearance);
}

/** Look at the screenshots after changing a view. Names and addresses on a single line may be truncated. */
test.each(cases)(
  'the lists and drawers: $theme, text size $size',
  async (appearance) => {
    const findFaults = await prepare(appearance);
    await renderApp({ routes: [{ name: 'Main' }, { name: 'ApplianceView' }], state });
    await expect.element(page.getByRole('heading', { name: 'Appareils' })).toBeVisible();
    for (const [name, show] of Object.entries(open)) {
      const shown = await show();
      const faults = await findFaults(name);
      // Faults are reported as texts. Those that contain the long appliance name or the long
      // address are accepted, because these may be truncated.
      const isExpected = (text: string) => text.includes(device.name) || text.includes(longEmail);
      // The view's name is the message of the assertion. Without it, a failure in the loop
      // wouldn't tell which view caused it.
      expect(
        faults.filter((text) => !isExpected(text)),
        name,
      ).toEqual([]);
      // Wait until no dialog is listed any more. Otherwise the next view could be captured with
      // the previous drawer still on it.
      if (shown) {
        dialogs.hide(shown.modalID);
        await expect.poll(dialogs.getListed).toEqual([]);
      }
    }
  },
  TIMEOUT_MS,
);

test.each(cases)('the invitation: $theme, text size $size', async (appearance) => {
  const findFaults = await prepare(appearance);
  await renderApp({
    routes: [{ name: 'Main' }, { name: 'ApplianceInvite', params: { deviceId: 'mine' } }],
    state,
  });
  // The page starts with one field, and the button adds a second one. The page is then checked
  // with an incomplete address above a very long one.
  const email = page.getByPlaceholder('Entrez un courriel');
  await email.fill('marie@');
  await page.getByRole('button', { name: 'Ajouter un courriel' }).click();
  await email.nth(1).fill(longEmail);
  // Unlike in the lists, no fault is accepted here, not even for the long address.
  expect(await findFaults('ApplianceInvite')).toEqual([]);
});
