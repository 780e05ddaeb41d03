/*
 * Renders the cooker's dialogs for the gallery in a small phone viewport. Each view is a function
 * made by `show`, which builds a new store with one cooker, renders the stage, opens the dialog
 * and waits until it is visible.
 */
import { beforeEach, expect, onTestFinished } from 'vitest';
import { page } from 'vitest/browser';
import { TEMPERATURE_GUIDE } from '@/base/catalogue/temperatureGuide';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const doNothing = () => undefined;

beforeEach(() => page.viewport(360, 640));

/**
 * Returns a function instead of running at once, because `open` must wait until the stage that
 * displays the dialogs has been rendered.
 */
const show = (open: () => unknown) => async () => {
  // Registered before anything opens, so the dialogs are also closed when a later step of the view
  // fails.
  onTestFinished(closeDialogs);
  const { store } = startTestStore({
    state: {
      Device: {
        uniqueDevices: { cooker: { device_id: 'cooker', state: { cooking_method: 3, cooking_time: 5400 } } },
      },
    },
  });
  renderView(<DialogStage store={store} />);
  open();
  await expect.element(page.getByRole('dialog')).toBeVisible();
};

// The release and temperature views pass no `deviceId`. The temperature wheel therefore takes its
// limits from `cookingMethod: 5`, not from the cooker in the store.
testGallery({
  name: 'cookerModals',
  views: {
    method: show(() => modalPortal.show('CookingMethodModal', { deviceId: 'cooker' })),
    release: show(() =>
      modalPortal.show('PressureReleaseModal', { initialPressureRelease: 1, onSuccess: doNothing }),
    ),
    time: show(() =>
      modalPortal.show('TimePickerModal', { deviceId: 'cooker', variant: 'cookingTime', onSet: doNothing }),
    ),
    temperature: show(() => modalPortal.show('TempPickerModal', { cookingMethod: 5, onSet: doNothing })),
    doneness: show(() =>
      modalPortal.show('SelectDonenessModal', {
        donenessOptions: (TEMPERATURE_GUIDE[2]?.doneness ?? []).map(({ nameKey, targetTemp, image }) => ({
          node_id: nameKey,
          name: nameKey,
          data: { target_temp: targetTemp, image, is_chef_pick: true, is_usda_approved: true },
        })),
        initialSelectedIndex: 1,
        subtitle: 'Bifteck de flanc #2',
        hasRemoveOption: true,
        applyAllText: 'Appliquer les changements à toutes les cuissons',
        onSelectDoneness: doNothing,
      }),
    ),
  },
});
