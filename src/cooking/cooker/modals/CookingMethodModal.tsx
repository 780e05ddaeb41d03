/*
 * Shows the cooking methods as a grid of cards and writes the chosen method's defaults into the
 * device's state in the store. The store supplies the current method and time, and a press on a
 * card goes through `choose`, which either just hides the dialog or updates the state first. There
 * is no callback for the choice, so whoever opened the dialog sees it through the store.
 */
import { ScrollView } from 'react-native';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { COOKING_METHOD_ICON_MAP } from '@/cooking/cooker/cookerIcons';
import { getSmartCookerDefaultState } from '@/devices/cooks/cookerCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cookingMethodSelector, cookingTimeSelector } from '@/state/device/selectors';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CardGrid, CookingMethodIconCard } from './CookingMethodIconCard';
import { useCloseOnCookChange } from './useCloseOnCookChange';

/**
 * The order here is the order of the cards. Sous vide is taken out while rendering if the device
 * doesn't support it.
 */
const methods = [
  COOKING_METHOD.PRESSURE,
  COOKING_METHOD.SEAR_SAUTE,
  COOKING_METHOD.SLOW_COOK,
  COOKING_METHOD.STEAM,
  COOKING_METHOD.KEEP_WARM,
  COOKING_METHOD.FERMENT,
  COOKING_METHOD.SOUS_VIDE,
  COOKING_METHOD.STERILIZE,
];

/**
 * Asks for a cooking method, and applies the method's default settings. The cooker receives them with the next cook.
 */
export function CookingMethodModal({ deviceId }: DialogProps['CookingMethodModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'cookingMethodModal' });
  const hide = useDialogHide();
  useCloseOnCookChange(deviceId);
  const { uniqueDeviceUpdateBulk } = useSliceActions('Device');
  // Pressure counts as the current method, and its card is selected, as long as the state holds no
  // method.
  const current =
    useAppSelector((state) => cookingMethodSelector(state, { deviceId })) ?? COOKING_METHOD.PRESSURE;
  // A missing time and a time of 0 both count as no time. A cooker without settings therefore
  // shows Pressure as selected, yet pressing that card still writes the defaults.
  const hasTime = !!useAppSelector((state) => cookingTimeSelector(state, { deviceId }));
  const { isFeatureSupported } = useFeatureCompatibility();
  const hasSousVide = isFeatureSupported({ feature: FeatureCompatibilityNameEnum.SousVide, deviceId });

  function choose(cookingMethod: number) {
    // Keep the settings if the user selects the current method again.
    if (cookingMethod === current && hasTime) return hide();
    // A method may have no time or no temperature range. Its key is then still written, as
    // undefined, so that a value of the previous method doesn't survive: after Ferment with 108
    // °F, Sear/Sauté leaves `target_temp` undefined.
    const { cookingTime, cookingTemp } = getCookerRange(cookingMethod);
    // Change only the settings that the method determines. The other fields belong to the cooker's reports.
    const settings = {
      ...getSmartCookerDefaultState({ cookingMethod, state: {} }),
      cooking_time: cookingTime?.default,
      target_temp: cookingTemp?.default,
    };
    // The update merges into the existing state, so fields that `settings` doesn't name, such as
    // `state_remaining_time`, keep their values.
    uniqueDeviceUpdateBulk({ deviceId, updates: ['state'], values: [settings] });
    hide();
  }

  return (
    <ModalComponent size="xLarge" title={t('title')}>
      <ScrollView alwaysBounceVertical={false}>
        <CardGrid label={t('title')}>
          {methods
            .filter((method) => hasSousVide || method !== COOKING_METHOD.SOUS_VIDE)
            .map((method) => (
              <CookingMethodIconCard
                key={method}
                title={t('cookingMethod', { cookingMethod: method })}
                icon={COOKING_METHOD_ICON_MAP[method] ?? 'cookPressure'}
                isSelected={method === current}
                onPress={() => choose(method)}
              />
            ))}
        </CardGrid>
      </ScrollView>
    </ModalComponent>
  );
}
