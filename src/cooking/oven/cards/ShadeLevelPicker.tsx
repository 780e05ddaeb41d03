/*
 * Lets the user choose a toast shade with a slider while the picture above follows the finger. The
 * slider reports two things: its position during the move, which stays in local state and drives
 * the picture, and the chosen index, which goes to the caller.
 */
import { memo, useMemo, useState } from 'react';
import { View } from 'react-native';
import { DonenessAnimatedImages } from '@/cooking/setup/DonenessAnimatedImages';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import Slider from '@/ui/shared/slider/Slider';
import { SliderArea } from '@/ui/shared/slider/SliderArea';
import { TOAST_SHADE_COLORS } from './toastShades';

interface Props {
  /** Addresses of the pictures, from light to dark. */
  shadeImages: readonly string[];
  /**
   * Index into `shadeImages`, counted from 0.
   */
  selectedShadeLevel?: number;
  onShadeChanged: (index: number) => void;
}

const PICTURE_SIZE = 264;
/**
 * About 203 points, which are then scaled with the width of the tablet's screen.
 */
const TABLET_PICTURE_SIZE = PICTURE_SIZE / 1.3;

/** Shows a picture of toast for each shade. The user slides from one to the next. */
export const ShadeLevelPicker = memo(function ShadeLevelPicker({
  shadeImages,
  selectedShadeLevel = 0,
  onShadeChanged,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const { deviceInfo, dimensions } = useTheme();
  const styles = useStyles();
  // May lie between two shades. The prop sets only the initial value; afterwards the slider's
  // moves change it.
  const [position, setPosition] = useState(selectedShadeLevel);
  // Splits the position into a picture and a fraction: 2.25 gives picture 2 and an opacity value
  // of 0.25. On a whole number the fraction is 0.
  const shade = Math.floor(position);
  // Keeps the same source objects while the slider moves, since each move renders this component
  // again.
  const images = useMemo(() => shadeImages.map((uri) => ({ uri })), [shadeImages]);
  const size = deviceInfo.isTablet ? dimensions.scaledWidth(TABLET_PICTURE_SIZE) : PICTURE_SIZE;
  return (
    <View style={styles.root}>
      <DonenessAnimatedImages
        images={images}
        currentImageIndex={shade}
        currentImageOpacity={position - shade}
        width={size}
        height={size}
        resizeMode="contain"
      />
      <SliderArea style={styles.slider}>
        <Slider
          snapPoints={images.length}
          selectedIndex={selectedShadeLevel}
          backgroundGradient={TOAST_SHADE_COLORS}
          onSliderMove={setPosition}
          onIndexChange={onShadeChanged}
          accessibilityLabel={t('toastSettingsShade')}
        />
      </SliderArea>
    </View>
  );
});

const useStyles = makeStyles(({ deviceInfo, spacing }) => ({
  root: { alignSelf: 'stretch', alignItems: 'center', gap: spacing.m },
  slider: { width: deviceInfo.isTablet ? '90%' : '100%' },
}));
