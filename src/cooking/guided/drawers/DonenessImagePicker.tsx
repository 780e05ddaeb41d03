/*
 * Lets the user pick a doneness level with a slider and hands the index of the level to the caller
 * on a button press. The slider feeds two states: a whole index, which determines the texts and
 * the result, and a running position, which determines the picture. Nothing is reported while the
 * thumb moves. The caller owns the options and the loading state.
 */
import { useMemo, useState } from 'react';
import { View } from 'react-native';
import { DonenessAnimatedImages } from '@/cooking/setup/DonenessAnimatedImages';
import { DonenessTags } from '@/cooking/setup/DonenessTags';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import Slider from '@/ui/shared/slider/Slider';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';

interface DonenessPickerOption {
  name: string;
  /** URL. */
  image: string;
  /** Formatted for display. */
  temp?: string;
  isChefsPick?: boolean;
  isUsdaApproved?: boolean;
  /**
   * Adds a note above the button. It doesn't block the choice.
   */
  isProbeRequired?: boolean;
}

interface Props {
  donenessOptions?: readonly DonenessPickerOption[];
  initialSelectedIndex?: number;
  /**
   * Disables the button while the caller handles a choice, so that a second press can't send it
   * again.
   */
  isLoading: boolean;
  /**
   * Gets an index into `donenessOptions`, so the caller must keep its own levels in the same order
   * as the options it passes.
   */
  onSelect: (index: number) => void;
}

/**
 * A shared constant, because a literal `[]` as the default would be a new array in each render and
 * make the memoized labels useless.
 */
const NO_OPTIONS: readonly DonenessPickerOption[] = [];

/** Shortens a name to fit below its point on the slider. */
const shorten = (name: string) => (name === 'Medium' ? name : name.replace('Medium', 'Med'));

/** Slider that fades between the pictures of a food, from rare to well done. */
export function DonenessImagePicker({
  donenessOptions = NO_OPTIONS,
  initialSelectedIndex = 0,
  isLoading,
  onSelect,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'setupCook' });
  const { t: tPortal } = useTranslation('portal', { keyPrefix: 'guidedCooking.donenessDrawer' });
  const { dimensions } = useTheme();
  const styles = useStyles();
  // The initial index is read on the first render only. The caller should therefore mount the
  // picker once its options are known, as a later change of the prop doesn't alter this state.
  const [selectedIndex, setSelectedIndex] = useState(initialSelectedIndex);
  const [position, setPosition] = useState(initialSelectedIndex);
  // The position can lie between two levels. At 1.25, the picture index is 1 and the opacity
  // passed on is 0.25; at exactly 2, they are 2 and 0.
  const pictureIndex = Math.floor(position);
  const select = usePressAfterRender(() => onSelect(selectedIndex));

  // Memoized, so that the slider doesn't render again whenever its thumb moves.
  const labels = useMemo(
    () => donenessOptions.map((option) => ({ text: shorten(option.name) })),
    [donenessOptions],
  );

  // An empty list or an index beyond its end gives no option; the fallback then leaves all texts
  // undefined instead of throwing. The name is shown in full here, so "Medium Rare" stands above a
  // slider point labelled "Med Rare".
  const { name, temp, isChefsPick, isUsdaApproved, isProbeRequired } = donenessOptions[selectedIndex] ?? {};
  // With a single option there is nothing to slide, so only its picture, texts and the button
  // remain.
  return (
    <Fade style={styles.root}>
      <View style={styles.choice}>
        <DonenessAnimatedImages
          images={donenessOptions.map(({ image }) => ({ uri: image }))}
          currentImageIndex={pictureIndex}
          currentImageOpacity={position - pictureIndex}
          width={dimensions.scaledWidth(216)}
          height={dimensions.scaledWidth(120)}
          resizeMode="contain"
        />
        <View style={styles.texts}>
          <Typography variant="title1" mode="bold" textAlign="center">
            {name}
          </Typography>
          {temp ? (
            <Typography variant="title3" mode="medium" color="textSecondary">
              {temp}
            </Typography>
          ) : null}
          <DonenessTags isUsdaApproved={isUsdaApproved} isChefsPick={isChefsPick} />
        </View>
        {donenessOptions.length > 1 && (
          <View style={styles.slider}>
            <Slider
              snapPoints={donenessOptions.length}
              snapPointsText={labels}
              selectedIndex={initialSelectedIndex}
              onIndexChange={setSelectedIndex}
              onSliderMove={setPosition}
              accessibilityLabel={tPortal('title')}
            />
          </View>
        )}
      </View>
      {isProbeRequired && (
        <Typography variant="body" color="textSecondary" textAlign="center">
          {t('probeRequiredDescription')}
        </Typography>
      )}
      <LoadingButton
        variant="primary"
        size="large"
        isLoading={isLoading}
        disabled={isLoading}
        onPress={select}
        style={styles.button}
      >
        {t('nextButton')}
      </LoadingButton>
    </Fade>
  );
}

/**
 * The minimum height follows the screen width up to a cap: a scaled value of 380 is used as it is,
 * while 620 becomes 550. The texts reserve 120, so that levels with and without a temperature or
 * tags don't shift the slider as long as they fit.
 */
const useStyles = makeStyles(({ deviceInfo, dimensions, spacing }) => ({
  root: { alignItems: 'center', gap: spacing.sm },
  choice: {
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'space-between',
    // Set only a minimum, since larger texts need more height.
    minHeight: Math.min(dimensions.scaledWidth(356), 550),
    gap: spacing.s,
  },
  texts: { alignItems: 'center', gap: spacing.xs, minHeight: 120 },
  slider: { width: deviceInfo.isTablet ? '90%' : '100%' },
  button: { alignSelf: 'stretch' },
}));
