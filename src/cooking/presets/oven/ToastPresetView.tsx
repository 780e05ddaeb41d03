import { useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import type { ShadeLevel } from '@/base/catalogue/ovenCodes';
import { FrozenChoice } from '@/cooking/oven/cards/FrozenChoice';
import { ShadeLevelPicker } from '@/cooking/oven/cards/ShadeLevelPicker';
import { getToastImages } from '@/cooking/oven/cards/toastShades';
import type { ChosenMethod } from '@/cooking/oven/settings/types';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { ListItem } from '@/ui/design/controls/ListItem';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';
import { convertToafPresetSettings } from '../ovenPresets';
import { getToafResults } from '../presetResults';
import { getReminder, useToafPresetsResults } from './useToafPresetsResults';

interface Props {
  deviceId: string;
  /** The preset for a kind of toast. If it changes, the chosen shade stays. */
  toastPreset?: CalculatorAppTree;
  /** Whether to show the "Frozen" option even if the shade doesn't have it. It is then disabled. */
  alwaysShowFrozen?: boolean;
  /** The choices that led to the preset. */
  selectedNodes?: readonly CalculatorAppTree[];
  /** Shade and "Frozen" option that the user has chosen before. */
  chosen?: Pick<ChosenMethod, 'shade_level' | 'is_frozen'>;
}

/** Lets the user set the shade of a toast preset, and starts it. */
export function ToastPresetView(props: Props) {
  const { deviceId, toastPreset, alwaysShowFrozen = false, selectedNodes, chosen } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const { isTablet } = useTheme().deviceInfo;
  const styles = useStyles();
  const { reminder, cook_settings: settings } = getToafResults(toastPreset);
  const [method] = settings.cooking_methods ?? [];
  const { shade_level = 0, is_frozen: wasFrozen = false, setting } = method?.time_based ?? {};
  const shades = setting?.shade_level?.enum;
  const [shadeLevel, setShadeLevel] = useState(chosen?.shade_level ?? shade_level);
  const [isFrozen, setFrozen] = useState(chosen?.is_frozen ?? wasFrozen);
  const canBeFrozen = shades?.[shadeLevel]?.frozen_offset !== undefined;
  // Ignore the "Frozen" option if this shade doesn't have it. It applies again when the user changes the shade.
  const is_frozen = isFrozen && canBeFrozen;

  const shadeImages = useMemo(
    () => getToastImages(shades?.map(({ image = '' }) => image) ?? [], isTablet),
    [shades, isTablet],
  );
  const converted = useMemo(
    () => convertToafPresetSettings(getToafResults(toastPreset).cook_settings),
    [toastPreset],
  );
  const cookSettings = useMemo(() => {
    const choice = { shade_level: shadeLevel as ShadeLevel, is_frozen };
    const methods = converted.cooking_methods.map((entry, index) =>
      index === 0 ? { ...entry, ...choice } : entry,
    );
    return { ...converted, cooking_methods: methods };
  }, [converted, shadeLevel, is_frozen]);

  const { disableStartButton, startCookLoading, startCooking } = useToafPresetsResults({
    deviceId,
    selectedNodes,
    resultNode: toastPreset,
    initialCookSettings: cookSettings,
    cookSettings,
  });

  const start = usePressAfterRender(startCooking);

  function openTips() {
    logClick(SCREENS.PRESETS, {
      component_content: 'Toast Preset',
      component_content_id: deviceId,
      component_name: 'accessory_tips_drawer',
      feature_code: 'cook_control',
    });
    modalPortal.show('AccessoryTipsDrawer', {
      rackAccessories: method?.rack_accessories,
      rackPosition: method?.rack_position,
      reminder: reminder && getReminder(reminder),
    });
  }

  return (
    <View style={commonStyles.flex1}>
      <ScrollView
        contentContainerStyle={[styles.body, startCookLoading && commonStyles.sent]}
        showsVerticalScrollIndicator={false}
      >
        <ShadeLevelPicker
          shadeImages={shadeImages}
          selectedShadeLevel={shadeLevel}
          onShadeChanged={setShadeLevel}
        />
        <View style={styles.rows}>
          {(canBeFrozen || alwaysShowFrozen) && (
            <FrozenChoice isFrozen={is_frozen} disabled={!canBeFrozen} onChange={setFrozen} />
          )}
          <ListItem
            title={t('accessoryTips')}
            hasPadding={false}
            rightIcon={{ name: 'infoSquare' }}
            hasBorder={false}
            onPress={openTips}
          />
        </View>
      </ScrollView>
      <ScreenFooter style={styles.footer}>
        <LoadingButton
          variant="primary"
          size="large"
          disabled={disableStartButton}
          isLoading={startCookLoading}
          actionKey="start"
          onPress={start}
        >
          {t('bottomButton')}
        </LoadingButton>
      </ScreenFooter>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  body: { gap: spacing.m, paddingHorizontal: spacing.sm, paddingBottom: spacing.m },
  rows: { alignSelf: 'stretch' },
  footer: { marginBottom: spacing.s, paddingTop: spacing.s, paddingHorizontal: spacing.sm },
}));
