/*
 * Shows one level of doneness, with its picture, temperature and tags, next to a selector for
 * switching levels. The parent holds the selected index: the selector reports a new one through
 * `onChangeDoneness`, and the display changes when the parent passes it back. If custom
 * temperatures are enabled, the temperature becomes a button that opens a modal, and the typed
 * value goes to the parent through a separate callback. The picker itself keeps neither the index
 * nor the typed value.
 */
import { memo } from 'react';
import { View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import ScrollSelector, { type ScrollSelectorProps } from '@/ui/shared/selectors/scroll/ScrollSelector';
import { DonenessTags } from './DonenessTags';

export interface DonenessOption {
  name: string;
  /** In °F. */
  temp: number;
  /** URL. */
  image?: string;
  isChefsPick?: boolean;
  isUsdaApproved?: boolean;
}

/** Converts a preset's level of doneness to an option of the picker. */
export const toDonenessOption = ({ name, data }: CalculatorAppTree): DonenessOption => ({
  name,
  temp: data?.target_temp ?? 0,
  image: data?.image ?? '',
  isChefsPick: data?.is_chef_pick,
  isUsdaApproved: data?.is_usda_approved,
});

/** Index of the level that is selected at first if the user hasn't chosen one. */
export const getMiddleIndex = (levels: readonly unknown[]) => Math.floor((levels.length - 1) / 2);

interface Props extends Pick<ScrollSelectorProps, 'backgroundGradientColor'> {
  donenessOptions: readonly DonenessOption[];
  /**
   * Index into `donenessOptions`. The parent must update it after `onChangeDoneness`, or the
   * picker goes on showing the old level.
   */
  selectedDonenessIndex: number;
  onChangeDoneness: (index: number) => void;
  /** Whether the user can also type a temperature that none of the levels has. */
  hasCustomTemp?: boolean;
  /** Called with the typed temperature, in °F. */
  onCustomTemp?: (fahrenheit: number) => void;
  /** Name of the food, for screen readers. */
  accessibilityLabel: string;
}

/** Picker for a food's doneness. It shows the picture and the temperature of the selected level. */
export const DonenessPicker = memo(function DonenessPicker({
  donenessOptions,
  selectedDonenessIndex,
  onChangeDoneness,
  hasCustomTemp = false,
  onCustomTemp,
  backgroundGradientColor,
  accessibilityLabel,
}: Props) {
  const styles = useStyles();
  // With large texts, the levels are above the picture. Otherwise they would be pushed off the screen.
  const hasLevelsOnTop = useHasLargeTexts();
  // An index outside the list, or an empty list, gives an empty object here. The picker then shows
  // no picture and no tags, and 0 °F is what gets converted for display.
  const { image, temp = 0, isChefsPick, isUsdaApproved } = donenessOptions[selectedDonenessIndex] ?? {};
  // The picture's address is its key, so a new address mounts a new view: it fades in within 400
  // ms while the old one takes 700 ms to fade out. Levels that share a picture switch without a
  // fade. `onChange` is passed just when custom temperatures are enabled, because its presence
  // makes the temperature editable.
  return (
    <View style={[styles.picker, hasLevelsOnTop && styles.turned]}>
      <View style={styles.level}>
        <View style={styles.pictures}>
          {image ? (
            <Animated.View
              key={image}
              entering={FadeIn.duration(400)}
              exiting={FadeOut.duration(700)}
              style={styles.picture}
            >
              <StyledImage
                source={{ uri: newResizedImageUrl({ imageUrl: image }) }}
                resizeMode="contain"
                style={styles.image}
              />
            </Animated.View>
          ) : null}
        </View>
        <Temperature temp={temp} {...(hasCustomTemp && { onChange: onCustomTemp ?? ignore })} />
        <DonenessTags isUsdaApproved={isUsdaApproved} isChefsPick={isChefsPick} />
      </View>
      <ScrollSelector
        tabs={donenessOptions.map(({ name }) => ({ id: name, title: name }))}
        selectedIndex={selectedDonenessIndex}
        onTabSelection={onChangeDoneness}
        {...{ backgroundGradientColor, accessibilityLabel }}
      />
    </View>
  );
});

/**
 * Takes the place of a missing `onCustomTemp`, so that the temperature can still be pressed when
 * `hasCustomTemp` is set.
 */
const ignore = () => undefined;

/**
 * Temperature of the selected level, as plain text or, with `onChange`, as a button for editing
 * it. `temp` and the reported value are in °F, and the conversion is just for the text.
 */
function Temperature({ temp, onChange }: { temp: number; onChange?: (fahrenheit: number) => void }) {
  const { t } = useTranslation('components', { keyPrefix: 'donenessPicker' });
  const { breakpoints } = useTheme();
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  const text = (
    <Typography
      variant={breakpoints.selectBreakpointValue({ base: 'largeTitle', md: 'largeNumber' })}
      mode="medium"
    >
      {`${toDisplayValue(temp)}°`}
    </Typography>
  );
  if (!onChange) return text;
  const { min, max } = THERMOMETER_TEMPERATURE_RANGE;
  // The modal starts from the selected level's temperature and gets the thermometer's range as its
  // limits.
  const edit = () =>
    modalPortal.show('TargetTempSelectorModal', {
      initialValue: temp,
      min,
      max,
      infoComponent: (
        <View style={styles.warning}>
          <Icon name="caution" />
          <Typography color="textSecondary" style={styles.warningText}>
            {t('tempChangeWarning')}
          </Typography>
        </View>
      ),
      // An empty result or 0 is dropped, so `onChange` receives just non-zero temperatures.
      onValueSet: (value) => value && onChange(value),
    });
  return (
    <PressableOpacity onPress={edit} style={styles.temperature}>
      {text}
      <Icon name="editSquare" size={16} />
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ dimensions, spacing, breakpoints }) => {
  // A fixed height keeps the space reserved while a level has no picture, so the temperature below
  // doesn't jump between levels.
  const pictureHeight = breakpoints.selectBreakpointValue({ base: 80, md: dimensions.scaledWidth(100) });
  // Takes the pictures out of the layout and stacks them in the same box. Without it, the old and
  // the new picture would be placed one below the other during the cross-fade.
  const fill = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;
  // The smaller value wins for the minimum height. On a screen 800 high, 42% is 336: the base size
  // keeps its 260, while the `xl` size gets 336 instead of 600. In `turned`, the reversed column
  // starts at the bottom, so `flex-end` packs the content at the top.
  return {
    picker: {
      width: '100%',
      // Only a minimum, because large texts need more height. A tablet in landscape has less room.
      minHeight: Math.min(
        breakpoints.selectBreakpointValue({ base: 260, md: 360, xl: 600 }),
        0.42 * dimensions.deviceHeight,
      ),
      justifyContent: 'space-between',
      gap: spacing.s,
    },
    turned: { flexDirection: 'column-reverse', justifyContent: 'flex-end' },
    level: { alignItems: 'center', gap: spacing.s },
    pictures: { width: dimensions.scaledWidth(275), height: pictureHeight },
    picture: fill,
    image: { width: '100%', height: '100%' },
    temperature: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    warning: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
    warningText: { flex: 1 },
  };
});
