/*
 * Shows preparation steps side by side in a clipped row, of which one step is visible, and folds
 * into a single list row afterwards. The parent owns the current step and the collapsed state, so
 * taps and swipes only report the wanted change and the card moves when the new props arrive.
 * usePrepMotion turns these props into animated styles, for which it needs the measured height of
 * each step and of the folded row. Both the open and the folded content stay mounted, and the
 * hidden one is made inert.
 */
import { memo } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { ListItem } from '@/ui/design/controls/ListItem';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { CookingPrepStep } from '../../multiPresets';
import { useStyles } from './styles';
import { usePrepMotion } from './usePrepMotion';

/**
 * The step is an index from 0 to steps.length - 1.
 */
interface Props {
  steps: readonly CookingPrepStep[];
  /** The parent controls the current step, and whether the card is collapsed. */
  currentStep: number;
  /**
   * A parent that leaves this out keeps the card open, even after the last step.
   */
  isCollapsed?: boolean;
  /**
   * Called for the button, for a swipe, and with 0 when the card is unfolded.
   */
  onStepChange: (step: number) => void;
  /** Called when the last step is done. */
  onComplete?: () => void;
  /**
   * Receives true after the last step and false when the folded row is pressed.
   */
  onCollapsedChange?: (isCollapsed: boolean) => void;
}

/** Shows the preparation steps one at a time. After the last one, the card collapses to a row. */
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
  // The card leaves one margin on either side of the window, and its own padding takes the same
  // amount again. If spacing.sm were 16, a window of 390 would give a card of 358 and steps of
  // 326. The steps have to be exactly this wide, since the row is shifted by multiples of
  // contentWidth.
  const cardWidth = useWindowDimensions().width - 2 * spacing.sm;
  const contentWidth = cardWidth - 2 * spacing.sm;
  const styles = useStyles({ cardWidth, contentWidth, isCollapsed });

  const motion = usePrepMotion({
    stepCount: steps.length,
    currentStep,
    isCollapsed,
    contentWidth,
    onStepChange,
  });
  const { isMeasured } = motion;

  const isLast = currentStep === steps.length - 1;
  // Only the button can finish the steps. A swipe on the last one stays there, because the gesture
  // limits the step to the valid range.
  function continueToNextStep() {
    if (!isLast) return onStepChange(currentStep + 1);
    onCollapsedChange?.(true);
    onComplete?.();
  }
  // While the card is collapsed, the row remains at the last step. It is put back to the first one
  // before the card opens, as the steps would otherwise be seen sliding back.
  function unfold() {
    motion.showFirst();
    onStepChange(0);
    onCollapsedChange?.(false);
  }

  // Until all steps are measured, the animated heights are left out and the content determines the
  // size; otherwise the card would start with a content height of 0. The folded row is measured
  // through an inner view, because its outer layer is stretched to the card's height and would
  // only report that. Steps other than the current one are inert, since they are still rendered
  // beside it.
  return (
    <GestureDetector gesture={motion.gesture}>
      <Animated.View style={[styles.card, isMeasured && motion.cardStyle]}>
        <Animated.View
          {...getInertProps(isCollapsed)}
          style={[styles.window, isMeasured && motion.windowStyle, motion.openStyle]}
        >
          <Animated.View style={[styles.row, motion.rowStyle]}>
            {steps.map(({ title, description, image }, index) => (
              <View
                // biome-ignore lint/suspicious/noArrayIndexKey: steps are identified by their position
                key={index}
                {...getInertProps(index !== currentStep)}
                onLayout={({ nativeEvent }) => motion.measure(index, nativeEvent.layout.height)}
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
        <Animated.View {...getInertProps(isCollapsed)} style={[styles.footer, motion.openStyle]}>
          <View style={styles.dots}>
            {steps.map((_, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: dots are identified by their position
              <View key={index} style={[styles.dot, index === currentStep && styles.currentDot]} />
            ))}
          </View>
          <Button variant={isLast ? 'primary' : 'secondary'} size="mini" onPress={continueToNextStep}>
            {isLast ? t('done') : t('next')}
          </Button>
        </Animated.View>
        <Animated.View {...getInertProps(!isCollapsed)} style={[styles.folded, motion.foldedStyle]}>
          <View onLayout={({ nativeEvent }) => motion.measureFolded(nativeEvent.layout.height)}>
            <ListItem
              title={t('collapsedTitle')}
              titleCustomVariant="title3"
              rightText={t('stepsCount', { count: steps.length })}
              rightIcon={{ name: 'expand' }}
              hasBorder={false}
              onPress={unfold}
            />
          </View>
        </Animated.View>
      </Animated.View>
    </GestureDetector>
  );
});
