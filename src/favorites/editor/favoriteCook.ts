/*
 * Builds the cook that starts a favourite on a cooker. The cooker's settings are picked from the
 * favourite and adjusted for preheating, then completed with a name, ids and a notification. The
 * cooker's features decide the form of the session id, and the variant decides the category and
 * the favourite's id. The ids are random, so two calls give different cooks.
 */
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import {
  type FeatureCompatibility,
  FeatureCompatibilityNameEnum,
  isFeatureSupported,
} from '@/base/catalogue/features';
import { randomNumber, randomText, randomUuid } from '@/base/randomIds';
import { convertIosSmartPunctuation } from '@/base/text';
import { ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import { handlePreheat, pickCookerSettings } from '@/devices/cooks/cookerCook';
import { getNotificationData } from '@/devices/cooks/notificationData';
import { i18n } from '@/i18n/i18n';
import type { DeviceRecord } from '@/state/device/types';
import type { FavoriteData } from './editorParams';

interface Run {
  calculationData: FavoriteData;
  userId: string;
  variant: ScreenVariantEnum;
  device: Pick<DeviceRecord, 'device'>;
  featureCompatibilities: readonly FeatureCompatibility[] | undefined;
  appVersion: string | undefined;
}

/** Returns the cook that is sent to a cooker for a favourite. Its `command` is also the id of the request. */
export function getFavoriteCookValue({
  calculationData,
  userId,
  variant,
  device: { device: deviceDevice = {} },
  featureCompatibilities: compatibilities,
  appVersion,
}: Run) {
  const featureContext = { deviceDevice, compatibilities, appVersion };
  // Cookers without this feature get a random number as the session id instead of a UUID.
  const hasUuid = isFeatureSupported({
    feature: FeatureCompatibilityNameEnum.SessionUuid,
    ...featureContext,
  });
  // A favourite in the account gets a new random id of 20 characters. Other variants keep the
  // favourite's own id.
  const isInApp = variant === ScreenVariantEnum.Favorite;
  // A missing name becomes empty text instead of "undefined".
  const name = String(calculationData.name ?? '');
  // The settings are spread first, so the fields below win over settings of the same name.
  return {
    ...handlePreheat(pickCookerSettings(calculationData), featureContext),
    category: isInApp ? COOKING_CATEGORY.CALCULATOR : COOKING_CATEGORY.FAVORITE,
    name: convertIosSmartPunctuation(name),
    id: isInApp ? randomText(20) : calculationData.id,
    session_id: hasUuid ? randomUuid() : randomNumber(),
    command: randomNumber(),
    notification: getNotificationData({
      userId,
      title: i18n.t('components:saveFavorite.cookTitle', { name }),
    }),
  };
}
