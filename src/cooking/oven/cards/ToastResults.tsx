import { Image } from 'expo-image';
import { memo, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { View } from 'react-native';
import type { ShadeLevel } from '@/base/catalogue/ovenCodes';
import type { ChosenCookSettings, OnSettingsChange } from '@/cooking/oven/settings/types';
import { DonenessAnimatedImages } from '@/cooking/setup/DonenessAnimatedImages';
import { useTranslation } from '@/i18n/useTranslation';
import { ListItem } from '@/ui/design/controls/ListItem';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import Slider from '@/ui/shared/slider/Slider';
import { getToastImages, TOAST_SHADE_COLORS } from './toastShades';

interface Props {
  /** Toast is the only function of its cook. */
  cookSettings: ChosenCookSettings;
  /** A preset's own pictures, by shade level; then it is settled what is toasted. */
  shadeImages?: readonly string[];
  hasFrozenOption?: boolean;
  onResultsChange: OnSettingsChange;
}

const PICTURE_SIZE = 264;
const TABLET_PICTURE_SIZE = PICTURE_SIZE / 1.3;

/** Sets how brown bread or a bagel gets, and shows it. */
export const ToastResults = memo(function ToastResults({
  cookSettings,
  shadeImages,
  hasFrozenOption = true,
  onResultsChange,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const { deviceInfo, dimensions } = useTheme();
  const { isTablet } = deviceInfo;
  const styles = useStyles();
  const { shade_level = 0, is_bagel = false, is_frozen = false } = cookSettings.cooking_methods[0] ?? {};
  const [position, setPosition] = useState<number>(shade_level);
  const shade = Math.floor(position);

  const images = useMemo(
    () => (shadeImages ?? getToastImages(is_bagel, isTablet)).map((uri) => ({ uri })),
    [shadeImages, is_bagel, isTablet],
  );
  // Whoever changes from bread to bagel sees it at once.
  const preloadOthers = useEffectEvent(() => {
    if (!shadeImages) Image.prefetch(getToastImages(!is_bagel, isTablet));
  });
  useEffect(() => preloadOthers(), []);

  const change = (updates: Parameters<OnSettingsChange>[0]['updates']) =>
    onResultsChange({ updates, actionIndex: 0 });
  const size = isTablet ? dimensions.scaledWidth(TABLET_PICTURE_SIZE) : PICTURE_SIZE;
  const options = [t('toastSettingsTab1'), t('toastSettingsTab2')];
  return (
    <View style={styles.root}>
      {!shadeImages && (
        <View style={styles.choice}>
          <SegmentedControls
            options={options}
            selectedIndex={is_bagel ? 1 : 0}
            onChange={(index) => change({ is_bagel: index === 1 })}
          />
        </View>
      )}
      <DonenessAnimatedImages
        images={images}
        currentImageIndex={shade}
        currentImageOpacity={position - shade}
        width={size}
        height={size}
        resizeMode="contain"
      />
      <View style={styles.slider}>
        <Slider
          snapPoints={images.length}
          selectedIndex={shade_level}
          backgroundGradient={TOAST_SHADE_COLORS}
          onSliderMove={setPosition}
          onIndexChange={(index) => change({ shade_level: index as ShadeLevel })}
          accessibilityLabel={t('toastSettingsShade')}
        />
      </View>
      {hasFrozenOption && (
        <PressableBox
          role="checkbox"
          accessible={true}
          aria-checked={is_frozen}
          aria-label={t('toastSettingsFrozenTitle')}
          onPress={() => change({ is_frozen: !is_frozen })}
          style={styles.frozen}
        >
          <ListItem
            title={t('toastSettingsFrozenTitle')}
            rightIcon={{
              name: is_frozen ? 'radioOn' : 'radioOff',
              color: is_frozen ? 'borderAccent' : 'surfaceSecondary',
            }}
          />
        </PressableBox>
      )}
    </View>
  );
});

const useStyles = makeStyles(({ deviceInfo, spacing }) => ({
  root: { alignItems: 'center', gap: spacing.m },
  choice: { width: 183 },
  slider: { width: deviceInfo.isTablet ? '90%' : '100%' },
  frozen: { alignSelf: 'stretch' },
}));
