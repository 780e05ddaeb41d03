import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { steakAlertRules } from '@/cooking/thermometer/testing';
import { navigate } from '@/navigation/navigationService';
import { getStore } from '@/state/access/store';
import { featureFlagActions } from '@/state/featureFlags/slice';
import { appearances, findLayoutFaults, setAppearance, switchToFrench } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { awaitStillPage } from '@/testing/stillPage';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const doNothing = () => undefined;

switchToFrench();
beforeEach(() => page.viewport(360, 640));

const probe = (number: number, battery_level: number, is_active = 1) => ({
  address: `p${number}`,
  number,
  name: `Sonde ${number}`,
  model_variant: `TV12-PRC-0${number}`,
  is_active,
  battery_level,
});

const roast = {
  sessionId: 'roast',
  probe_address: 'p1',
  type: COOKING_CATEGORY.MANUAL,
  target_temp: 200,
  cooking_state_notifications: [steakAlertRules.remove],
};

const typeTarget = async () => {
  await page.getByRole('button', { name: 'Enregistrer' }).click();
  await expect.element(page.getByRole('button', { name: 'Démarrer' })).toBeVisible();
};
const openGuide = () => modalPortal.show('TempGuideDrawer', { onSelect: doNothing });

const views: Record<string, () => unknown> = {
  keypad: doNothing,
  setup: typeTarget,
  probes: () =>
    modalPortal.show('SelectProbesDrawer', {
      deviceId: 'hub',
      initialSelectedProbes: [{ address: 'p1', nickname: 'Gauche' }],
    }),
  guide: openGuide,
  async doneness() {
    openGuide();
    // Wait for the drawer to open. Pressing something that is still below the window would scroll the page behind it.
    await awaitStillPage();
    await page.getByText('Bœuf', { exact: true }).click();
  },
  learnMore: () => modalPortal.show('LearnMoreDrawer', { type: 'ambientAlerts' }),
  favorite: () =>
    modalPortal.show('SaveCookingSettingsDrawer', {
      deviceId: 'hub',
      defaultName: '145 manuelle',
      favoriteData: {},
      onSaveSuccess: doNothing,
    }),
  favoriteNotes() {
    getStore().dispatch(
      featureFlagActions.toggleFlag({ name: 'cookControlRedesignFavorites', enabled: false }),
    );
    modalPortal.show('SaveCookingSettingsDrawer', {
      deviceId: 'hub',
      defaultName: '145 manuelle',
      favoriteData: {},
      onSaveSuccess: doNothing,
    });
  },
  unfavorite: () =>
    modalPortal.show('RemoveFavoriteDrawer', { favoriteId: 'roast', onRemoveSuccess: doNothing }),
  removeFromHeat: () => modalPortal.show('RemoveFromHeatModal', { targetTemperature: 160 }),
  restTime: () => modalPortal.show('RestTimeModal', { initialRestTime: 75 }),
  targetTemperature: () =>
    modalPortal.show('TargetTemperatureModal', { deviceId: 'hub', probeAddress: 'p1' }),
  favoriteName: () => modalPortal.show('FavoriteNameModal', { initialName: 'Rôti', onSet: doNothing }),
  proximity: () =>
    navigate('SetupCookModal', { screen: 'HubProximityNotification', params: { deviceId: 'hub' } }),
  people: () =>
    modalPortal.show('SharedUserDrawer', {
      deviceId: 'hub',
      sessionId: 'roast',
      cookingUsers: [{ userId: 'cy', name: 'Cyprien Deschênes-Lafontaine', initials: 'CD' }],
    }),
};
const cases = Object.entries(views).flatMap(([name, open]) =>
  appearances.map((look) => ({ name, open, ...look })),
);

/** Texts on the second card of a scrolling row. */
const furtherRight = ['Ajouter une sonde', 'Touchez pour choisir une autre sonde'];

/** After you have changed a view, look at the pictures that this test takes. */
test.each(cases)('no text is cut off: $name, $theme, text size $size', async ({ name, open, ...look }) => {
  setAppearance(look);
  await renderApp({
    routes: [
      { name: 'Main' },
      { name: 'SetupCookModal', params: { screen: 'ThermometerManual', params: { deviceId: 'hub' } } },
    ],
    state: {
      Device: {
        uniqueDevices: {
          hub: {
            device_id: 'hub',
            category_id: '3',
            is_wifi_connected: 1,
            is_bt_connected: 1,
            device: { model_number: 'TV12-1-HUB' },
            registered_list: ['p1', 'p2', 'p3'],
          },
        },
        accessories: { probes: { p1: probe(1, 80), p2: probe(2, 3), p3: probe(3, 50, 0) } },
      },
      Process: { uniqueProcesses: { roast } },
    },
  });
  await expect.element(page.getByRole('button', { name: 'Enregistrer' })).toBeVisible();
  await open();
  const cut = await findLayoutFaults(`manual-${name}`, look);
  expect(cut.filter((text) => !furtherRight.includes(text))).toEqual([]);
});
