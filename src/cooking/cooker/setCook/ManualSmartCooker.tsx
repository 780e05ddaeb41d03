import { useState } from 'react';
import { View } from 'react-native';
import { PRESSURE_RELEASE } from '@/base/catalogue/cookerCodes';
import { SMARTBAR_CONTROLLER as Row, type SmartBarControl } from '@/base/catalogue/smartBar';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { DrawerHeaderButton } from '@/cooking/setup/DrawerHeaderButton';
import { SaveFavoriteDrawer } from '@/cooking/setup/SaveFavoriteDrawer';
import { useFavoriteSaving } from '@/cooking/setup/useFavoriteSaving';
import { getCookerManualDescription } from '@/devices/cooks/cookerDescription';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { getQuickSetConfigFromFavorites } from '@/platform/analytics/parameters';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceStateSelector, deviceStatusSelector, modelNumberSelector } from '@/state/device/selectors';
import type { CookerState } from '@/state/device/types';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { CookerSettingRow } from '../settings/CookerSettingRow';
import { describeSetting, getActionText, isSwitch, switchFields } from '../settings/cookerSettings';
import { useSmartCooker } from '../settings/useSmartCooker';
import { useCreateManualCook, withDefaultSettings } from './useCreateManualCook';

const FAVORITE_NAME = 'manual';
/** In seconds. */
const PREHEAT_TIME = 180;

/** Form for a manual cook. Until the cook starts, its settings are kept only in the app, in the cooker's record. */
export function ManualSmartCooker({ deviceId }: { deviceId: string }) {
  const { t } = useTranslation('portal', { keyPrefix: 'smartCookerModal' });
  const styles = useStyles(useTextScale());
  const lines = useLineLimit();
  const { controllers, isConnected } = useSmartCooker(deviceId);
  const favorite = useManualFavorite(deviceId);
  return (
    <>
      <View style={styles.header}>
        <Typography role="heading" variant="h6" color="text" numberOfLines={lines(2)} style={styles.title}>
          {t('title')}
        </Typography>
        <DrawerHeaderButton buttonText={t('save')} onPress={favorite.open} />
      </View>
      <View style={styles.rows}>
        {controllers.map((controller) => (
          <ManualRow
            key={controller.name}
            deviceId={deviceId}
            controller={controller}
            isConnected={isConnected}
          />
        ))}
      </View>
      <SaveFavoriteDrawer {...favorite.drawer} />
    </>
  );
}

interface RowProps {
  deviceId: string;
  controller: SmartBarControl;
  isConnected: boolean;
}

function ManualRow({ deviceId, controller, isConnected }: RowProps) {
  const { name } = controller;
  // Re-renders the row when the language changes, because `describeSetting` reads the translations without a hook.
  useTranslation();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const cook = withDefaultSettings(useAppSelector((state) => deviceStateSelector(state, { deviceId })));
  const status = useAppSelector((state) => deviceStatusSelector(state, { deviceId }));
  const { uniqueDeviceUpdateBulk } = useSliceActions('Device');
  const set = (settings: CookerState) =>
    uniqueDeviceUpdateBulk({ deviceId, updates: ['state'], values: [settings] });

  const dialogOpeners: Partial<Record<typeof name, () => void>> = {
    [Row.MODE]: () => modalPortal.show('CookingMethodModal', { deviceId }),
    [Row.PROGRESS]: () =>
      modalPortal.show('TimePickerModal', {
        deviceId,
        variant: 'cookingTime',
        initialTime: cook.cooking_time,
        onSet: (minutes) => set({ cooking_time: minutes * 60 }),
      }),
    [Row.DELAY]: () =>
      modalPortal.show('TimePickerModal', {
        deviceId,
        variant: 'delayTime',
        onSet: (minutes) => set({ delay_time: minutes * 60 }),
      }),
    [Row.TEMPERATURE]: () =>
      modalPortal.show('TempPickerModal', { deviceId, onSet: (target_temp) => set({ target_temp }) }),
    [Row.AUTO_RELEASE]: () =>
      modalPortal.show('PressureReleaseModal', {
        deviceId,
        initialPressureRelease: cook.pres_release ?? PRESSURE_RELEASE.NATURAL,
        onSuccess: (pres_release) => set({ pres_release }),
      }),
  };

  function switchTo(position: number) {
    if (!isSwitch(name)) return;
    const preheating = name === Row.PREHEAT && { preheat_time: position ? PREHEAT_TIME : 0 };
    set({ [switchFields[name]]: position, ...preheating });
  }

  return (
    <CookerSettingRow
      controller={controller}
      description={describeSetting(name, cook, tempUnit)}
      actionText={getActionText(name, cook)}
      cook={cook}
      status={status}
      isConnected={isConnected}
      onPress={() => dialogOpeners[name]?.()}
      onSwitch={switchTo}
    />
  );
}

/**
 * Returns the drawer that saves the form's settings as a favourite, and a function that opens it. Closing the drawer
 * resets the favourite's name, because the settings may change before it opens again.
 */
function useManualFavorite(deviceId: string) {
  const [name, setName] = useState(FAVORITE_NAME);
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit ?? TEMP_UNIT.FAHRENHEIT;
  const getCook = useCreateManualCook(deviceId);
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const cook = useAppSelector((state) => deviceStateSelector(state, { deviceId }));

  const { open, forget, drawer } = useFavoriteSaving({
    deviceId,
    getFavorite(chosen = name) {
      setName(chosen);
      return { ...getCook(), name: chosen };
    },
    onSaved() {
      const configurations = getQuickSetConfigFromFavorites(getCook(), modelNumber);
      logEvent('quick_set.favorite.saved', { model_number: modelNumber, configurations });
    },
    onDownloaded: () =>
      logEvent('device.favorite.saved', {
        device_id: deviceId,
        model_number: modelNumber,
        configurations: getCook(),
      }),
  });
  return {
    open() {
      open();
      logClick(SCREENS.COOKER_CONTROL, {
        screen_context: 'set_cook_drawer',
        component_name: ComponentNames.save_results_button,
        feature_code: 'cook_control_manual',
        model_number: modelNumber,
      });
    },
    drawer: {
      ...drawer,
      closeDrawer() {
        drawer.closeDrawer();
        setName(FAVORITE_NAME);
        forget();
      },
      title: drawer.isOpen ? getCookerManualDescription(getCook(cook), tempUnit) : '',
      subtitle: name,
      avatarIcon: 'manual' as const,
      modelNumber,
      promptRenameBeforeSaving: true,
      initialFavoriteName: name,
    },
  };
}

/** Text size from which the title and the button don't fit side by side, as a factor of the normal size. */
const LARGE_TEXT = 1.3;

const useStyles = makeStyles(({ deviceInfo, spacing }, textGrowth: number) => {
  // Aligns the title with the button.
  const paddingTop = deviceInfo.isSmallMobile ? spacing.sm + spacing.m : spacing.s + spacing.sm;
  const isBeside = textGrowth < LARGE_TEXT;
  return {
    header: {
      paddingTop: isBeside ? paddingTop : paddingTop + spacing.ml * textGrowth,
      paddingBottom: spacing.sm,
    },
    title: {
      textAlign: 'center',
      textTransform: 'uppercase',
      paddingHorizontal: isBeside ? spacing.colossal : 0,
    },
    // On a small phone, the rows also use the drawer's padding. Otherwise the heat level's name would be cut off.
    rows: { marginHorizontal: deviceInfo.isSmallMobile ? -spacing.sm : 0 },
  };
});
