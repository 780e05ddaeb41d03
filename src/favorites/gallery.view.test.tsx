import { put, takeEvery } from 'typed-redux-saga';
import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { ScreenName } from '@/navigation/screens';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import type { FavoriteCalculation } from '@/state/favorite/types';
import { ClientStatus } from '@/state/wifi/types';
import { testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';

beforeEach(() => page.viewport(360, 640));

const COOKER_MODEL = 'TP21-6-WIFI';
const HUB_MODEL = 'TV12-4D-HUB';

const stew = {
  id: 'stew',
  name: 'Bœuf bourguignon',
  category: COOKING_CATEGORY.MANUAL,
  cooking_method: 0,
  cooking_time: 5400,
  delay_time: 3600,
  pres_level: 1,
  pres_release: 2,
  keep_warm: 1,
};
const steak = {
  name: 'Entrecôte',
  description: '["Viande:Bœuf","Coupe:Entrecôte","Cooking Appliance:Barbecue au charbon"]',
  target_temp: 135,
  remove_temp: 130,
  total_time: 4500,
  notifications: [],
};
const save = (id: string, model_number: string, data: { name: string }): FavoriteCalculation => ({
  favorite_calculation_id: id,
  name: data.name,
  model_number,
  data,
});
const saved = [
  save('steak', HUB_MODEL, steak),
  save('roast', HUB_MODEL, { ...steak, name: 'Rôti' }),
  save('stew', COOKER_MODEL, stew),
];

const show =
  (name: ScreenName, params?: object, favorites = saved) =>
  async () => {
    await renderApp({
      routes: [{ name: 'Main' }, { name, params }],
      families: [
        function* () {
          yield* takeEvery(actions.getFavoriteCalculations, function* () {
            yield* put(actions.getFavoriteCalculationsSuccess(favorites));
          });
        },
      ],
      state: {
        Network: { netInfo: { isInternetReachable: true } as never },
        Wifi: { clientStatus: ClientStatus.CONNECTED },
        Device: {
          categories: {
            c: { category_id: 'c', short_code: 'SC', name: 'Cuiseur intelligent' },
            t: { category_id: 't', short_code: 'ST', name: 'Thermomètre à sondes' },
          },
          models: {
            [COOKER_MODEL]: { model_number: COOKER_MODEL, category_id: 'c', name: 'Cuiseur intelligent' },
            [HUB_MODEL]: { model_number: HUB_MODEL, category_id: 't', name: 'Thermomètre à sondes' },
          },
          uniqueDevices: {
            pot: {
              device_id: 'pot',
              category_id: '2',
              is_wifi_connected: true,
              device: { model_number: COOKER_MODEL, device_name: 'Grande marmite du chalet' },
              favorites: [stew],
            },
          },
        },
      },
    });
    const tabs = page.getByRole('tab', { name: 'Contrôle cuisson' });
    if (name === 'Favorites') await tabs.click();
    await expect.poll(() => document.querySelectorAll('[dir="auto"]').length).toBeGreaterThan(1);
  };

const editor = (modelNumber: string, data: object, variant: string) =>
  show('SaveFavorite', { navTitle: 'Contrôle cuisson', data, modelNumber, deviceId: 'pot', variant });

testGallery({
  name: 'favorites',
  minTexts: 2,
  views: {
    lists: show('Favorites'),
    cooker: show('SeeAllFavoriteCalculations', { deviceId: 'pot' }),
    none: show('SeeAllFavoriteCalculations', { deviceCategoryId: 'c' }, []),
    stew: editor(COOKER_MODEL, stew, 'device'),
    steak: editor(HUB_MODEL, steak, 'favorite'),
  },
});
