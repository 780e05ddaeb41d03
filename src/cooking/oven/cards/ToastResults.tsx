import { Image } from 'expo-image';
import { memo, useEffect, useEffectEvent, useMemo } from 'react';
import { View } from 'react-native';
import type { ShadeLevel } from '@/base/catalogue/ovenCodes';
import type { ChosenCookSettings, OnSettingsChange } from '@/cooking/oven/settings/types';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import { FrozenChoice } from './FrozenChoice';
import { ShadeLevelPicker } from './ShadeLevelPicker';
import { BAGEL_SHADE_IMAGES, getToastImages, TOAST_SHADE_IMAGES } from './toastShades';

interface Props {
  /** Settings of a cook that only toasts. */
  cookSettings: ChosenCookSettings;
  /** Pictures of the preset, by shade level. If set, the user can't choose between bread and bagel. */
  shadeImages?: readonly string[];
  hasFrozenOption?: boolean;
  onResultsChange: OnSettingsChange;
}

const getNames = (isBagel: boolean) => (isBagel ? BAGEL_SHADE_IMAGES : TOAST_SHADE_IMAGES);

/** Sets the shade of bread or a bagel, with a picture of the result. */
export const ToastResults = memo(function ToastResults({
  cookSettings,
  shadeImages,
  hasFrozenOption = true,
  onResultsChange,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const { isTablet } = useTheme().deviceInfo;
  const styles = useStyles();
  const { shade_level = 0, is_bagel = false, is_frozen = false } = cookSettings.cooking_methods[0] ?? {};

  const images = useMemo(
    () => shadeImages ?? getToastImages(getNames(is_bagel), isTablet),
    [shadeImages, is_bagel, isTablet],
  );
  // Load the pictures of the other kind in advance, so that they appear at once when the user switches.
  const preloadOthers = useEffectEvent(() => {
    if (!shadeImages) Image.prefetch(getToastImages(getNames(!is_bagel), isTablet));
  });
  useEffect(() => preloadOthers(), []);

  const change = (updates: Parameters<OnSettingsChange>[0]['updates']) =>
    onResultsChange({ updates, actionIndex: 0 });
  const options = [t('toastSettingsTab1'), t('toastSettingsTab2')];
  return (
    <View style={styles.root}>
      {!shadeImages && (
        <View style={styles.choice}>
          <SegmentedControls
            options={options}
            selectedIndex={is_bagel ? 1 : 0}
            selectedColor="textPrimary"
            selectedTextColor="textTertiary"
            onChange={(index) => change({ is_bagel: index === 1 })}
          />
        </View>
      )}
      <ShadeLevelPicker
        shadeImages={images}
        selectedShadeLevel={shade_level}
        onShadeChanged={(index) => change({ shade_level: index as ShadeLevel })}
      />
      {hasFrozenOption && (
        <FrozenChoice isFrozen={is_frozen} onChange={(next) => change({ is_frozen: next })} />
      )}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  root: { alignItems: 'center', gap: spacing.m },
  choice: { width: 183 },
}));
