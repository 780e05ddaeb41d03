import { memo } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { ListItem } from '@/ui/design/controls/ListItem';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { CookingPrepStep } from '../../multiPresets';
import { useStyles } from './styles';
import { usePrepMotion } from './usePrepMotion';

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
  function goOn() {
    if (!isLast) return onStepChange(currentStep + 1);
    onCollapsedChange?.(true);
    onComplete?.();
  }
  function unfold() {
    motion.showFirst();
    onStepChange(0);
    onCollapsedChange?.(false);
  }

  return (
    <GestureDetector gesture={motion.gesture}>
      <Animated.View style={[styles.card, isMeasured && motion.cardStyle]}>
        <Animated.View
          {...outOfReach(isCollapsed)}
          style={[styles.window, isMeasured && motion.windowStyle, motion.openStyle]}
        >
          <Animated.View style={[styles.row, motion.rowStyle]}>
            {steps.map(({ title, description, image }, index) => (
              <View
                // biome-ignore lint/suspicious/noArrayIndexKey: a step is known by its place
                key={index}
                {...outOfReach(index !== currentStep)}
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
        <Animated.View {...outOfReach(isCollapsed)} style={[styles.footer, motion.openStyle]}>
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
        <Animated.View {...outOfReach(!isCollapsed)} style={[styles.folded, motion.foldedStyle]}>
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
