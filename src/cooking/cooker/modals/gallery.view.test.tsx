import { View } from 'react-native';
import { Provider } from 'react-redux';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { TEMPERATURE_GUIDE } from '@/base/catalogue/temperatureGuide';
import { wait } from '@/base/wait';
import { localeService } from '@/platform/locale';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const GALLERY = '../../../../.cache/gallery';
const doNothing = () => undefined;

beforeEach(async () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  await page.viewport(360, 640);
});

const views: Record<string, () => unknown> = {
  method: () => modalPortal.show('CookingMethodModal', { deviceId: 'cooker' }),
  release: () =>
    modalPortal.show('PressureReleaseModal', { initialPressureRelease: 1, onSuccess: doNothing }),
  time: () =>
    modalPortal.show('TimePickerModal', { deviceId: 'cooker', variant: 'cookingTime', onSet: doNothing }),
  temperature: () => modalPortal.show('TempPickerModal', { cookingMethod: 5, onSet: doNothing }),
  doneness: () =>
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
};
const cases = Object.entries(views).flatMap(([name, open]) =>
  (['dark', 'light'] as const).flatMap((theme) => [1, 2].map((size) => ({ name, open, theme, size }))),
);

/** Look at the pictures after you changed a view. */
test.each(cases)('no text is cut off: $name, $theme, text size $size', async (shown) => {
  const { name, open, theme, size } = shown;
  provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
  setTextSize(size);
  onTestFinished(dialogs.hideAll);
  const { store } = startTestStore({
    state: {
      Device: {
        uniqueDevices: { cooker: { device_id: 'cooker', state: { cooking_method: 3, cooking_time: 5400 } } },
      },
    },
  });
  renderView(
    <Provider store={store}>
      <ModalHost components={modalPortalComponents}>
        <View />
      </ModalHost>
    </Provider>,
  );
  open();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await wait(900);
  enlargeTexts(size);
  await wait(100);
  await page.screenshot({ path: `${GALLERY}/cookerModals-${name}-${theme}-${size}.png` });
  expect(findCutTexts().filter(Boolean)).toEqual([]);
});
