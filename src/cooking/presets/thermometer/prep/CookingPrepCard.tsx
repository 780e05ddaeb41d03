import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { GestureDetector, type PanGestureActiveEvent, usePanGesture } from 'react-native-gesture-handler';
import Animated, {
  Extrapolation,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { ListItem } from '@/ui/design/controls/ListItem';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { useStable } from '@/ui/shared/useStable';
import type { CookingPrepStep } from '../../multiPresets';
import {
  COLLAPSED_HEIGHT,
  FOOTER_AND_PADDING_HEIGHT,
  MIN_EXPANDED_HEIGHT,
  SWIPE_THRESHOLD,
  TIMING_CONFIG,
} from './constants';
import { useStyles } from './styles';

const START_DISTANCE = 10;

interface Props {
  steps: readonly CookingPrepStep[];
  /** The owner's, as is the fold: the card asks for a change and follows. */
  currentStep: number;
  isCollapsed?: boolean;
  onStepChange: (step: number) => void;
  /** The last step is done. */
  onComplete?: () => void;
  onCollapsedChange?: (isCollapsed: boolean) => void;
}

/** What is done before the cook, a step at a time. Then it folds into a row. */
export const CookingPrepCard = memo(function CookingPrepCard({
  steps,
  currentStep,
  isCollapsed = false,
  onStepChange,
  onComplete,
  onCollapsedChange,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'cookingPrepCard' });
  const { spacing } = useTheme();
  const growth = useTextGrowth();
  const cardWidth = useWindowDimensions().width - 2 * spacing.sm;
  const contentWidth = cardWidth - 2 * spacing.sm;
  const styles = useStyles({ cardWidth, contentWidth, isCollapsed });

  const [heights, setHeights] = useState<readonly number[]>([]);
  const measure = (index: number, height: number) => {
    if (height <= 0) return;
    setHeights((known) => (known[index] === height ? known : Object.assign([...known], { [index]: height })));
  };
  // Until then the card is as high as it likes.
  const isMeasured = steps.every((_, index) => heights[index]);
  const height = heights[currentStep] ?? 0;

  const offset = useSharedValue(-currentStep * contentWidth);
  const fold = useSharedValue(Number(isCollapsed));
  const contentHeight = useSharedValue(0);

  useEffect(() => {
    fold.value = withTiming(Number(isCollapsed), TIMING_CONFIG);
  }, [fold, isCollapsed]);
  useEffect(() => {
    if (!isCollapsed) offset.value = withTiming(-currentStep * contentWidth, TIMING_CONFIG);
  }, [offset, currentStep, contentWidth, isCollapsed]);
  const wasMeasured = useRef(false);
  useEffect(() => {
    if (!isMeasured) return;
    contentHeight.value = wasMeasured.current ? withTiming(height, TIMING_CONFIG) : height;
    wasMeasured.current = true;
  }, [contentHeight, height, isMeasured]);

  const changeStep = useStable((step: number) => onStepChange(step));
  const isLast = currentStep === steps.length - 1;
  function goOn() {
    if (!isLast) return onStepChange(currentStep + 1);
    onCollapsedChange?.(true);
    onComplete?.();
  }
  function unfold() {
    offset.value = 0;
    onStepChange(0);
    onCollapsedChange?.(false);
  }

  const startX = useSharedValue(0);
  const lastStep = steps.length - 1;
  const config = useMemo(
    () => ({
      activeOffsetX: [-START_DISTANCE, START_DISTANCE] as [number, number],
      failOffsetY: [-START_DISTANCE, START_DISTANCE] as [number, number],
      onBegin: ({ absoluteX }: Pick<PanGestureActiveEvent, 'absoluteX'>) => {
        'worklet';
        startX.value = absoluteX;
      },
      onUpdate: ({ translationX }: PanGestureActiveEvent) => {
        'worklet';
        if (fold.value <= 0.5) offset.value = -currentStep * contentWidth + translationX;
      },
      onDeactivate: ({ absoluteX }: PanGestureActiveEvent) => {
        'worklet';
        if (fold.value > 0.5) return;
        // The translation leaves out the way until the swipe was known to be one.
        const travel = absoluteX - startX.value;
        let next = currentStep;
        if (travel < -SWIPE_THRESHOLD) next = Math.min(currentStep + 1, lastStep);
        if (travel > SWIPE_THRESHOLD) next = Math.max(currentStep - 1, 0);
        offset.value = withTiming(-next * contentWidth, TIMING_CONFIG);
        if (next !== currentStep) scheduleOnRN(changeStep, next);
      },
    }),
    [currentStep, lastStep, contentWidth, fold, offset, startX, changeStep],
  );
  const gesture = usePanGesture(config);

  const rowStyle = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  const windowStyle = useAnimatedStyle(() => ({ height: contentHeight.value }));
  const cardStyle = useAnimatedStyle(() => {
    const open = Math.max(contentHeight.value + FOOTER_AND_PADDING_HEIGHT * growth, MIN_EXPANDED_HEIGHT);
    return { height: interpolate(fold.value, [0, 1], [open, COLLAPSED_HEIGHT * growth]) };
  });
  const openStyle = useAnimatedStyle(() => ({
    opacity: interpolate(fold.value, [0, 0.5], [1, 0], Extrapolation.CLAMP),
  }));
  const foldedStyle = useAnimatedStyle(() => ({
    opacity: interpolate(fold.value, [0.5, 1], [0, 1], Extrapolation.CLAMP),
  }));

  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <Animated.View style={[styles.card, isMeasured && cardStyle]}>
        <Animated.View
          {...outOfReach(isCollapsed)}
          style={[styles.window, isMeasured && windowStyle, openStyle]}
        >
          <Animated.View style={[styles.row, rowStyle]}>
            {steps.map(({ title, description, image }, index) => (
              <View
                // biome-ignore lint/suspicious/noArrayIndexKey: a step is known by its place
                key={index}
                {...outOfReach(index !== currentStep)}
                onLayout={({ nativeEvent }) => measure(index, nativeEvent.layout.height)}
                style={styles.step}
              >
                <Typography variant="title1" textAlign="center">
                  {title}
                </Typography>
                {image && <StyledImage source={image} resizeMode="contain" style={styles.image} />}
                <Typography variant="title3" color="textSecondary" textAlign="center">
                  {description}
                </Typography>
              </View>
            ))}
          </Animated.View>
        </Animated.View>
        <Animated.View {...outOfReach(isCollapsed)} style={[styles.footer, openStyle]}>
          <View style={styles.dots}>
            {steps.map((_, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a dot is known by its place
              <View key={index} style={[styles.dot, index === currentStep && styles.currentDot]} />
            ))}
          </View>
          <Button variant={isLast ? 'primary' : 'secondary'} size="mini" onPress={goOn}>
            {isLast ? t('done') : t('next')}
          </Button>
        </Animated.View>
        <Animated.View {...outOfReach(!isCollapsed)} style={[styles.folded, foldedStyle]}>
          <ListItem
            title={t('collapsedTitle')}
            titleCustomVariant="title3"
            rightText={t('stepsCount', { count: steps.length })}
            rightIcon={{ name: 'expand' }}
            hasBorder={false}
            onPress={unfold}
          />
        </Animated.View>
      </Animated.View>
    </GestureDetector>
  );
});
