import { memo } from 'react';
import { ScrollView } from 'react-native';
import {
  isLinkedToGuidedCookingSelector,
  isWithoutApplianceSelector,
  shouldBeLinkedToGuidedCookingSelector,
} from '@/state/guidedCooking/selectors';
import type { RecipeStep } from '@/state/recipe/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { StepTexts } from '../shared/StepTexts';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';
import { TOOLBAR_HEIGHTS } from '../toolbar/ToolbarFrame';

interface Props {
  step: RecipeStep;
  /** Of what stands over the page's end. */
  footerHeight: number;
}

/** The lower half of a step: what there is to do. */
export const BottomContent = memo(function BottomContent({ step, footerHeight }: Props) {
  const { currentStepIndex } = useGuidedCookingPage();
  const { index: progressIndex } = useForegroundStep();
  const isLinked = useStepSelector(isLinkedToGuidedCookingSelector);
  const mustBeLinked = useStepSelector(shouldBeLinkedToGuidedCookingSelector);
  const isReader = useStepSelector(isWithoutApplianceSelector);
  const isDue = currentStepIndex === progressIndex && (isLinked || !mustBeLinked);
  // A step that isn't due, or has no oven yet, is there to read ahead. A person who can't cook it only reads.
  const styles = useStyles({ isFaded: !isDue && !isReader });
  return (
    <ScrollView style={[styles.area, { marginBottom: footerHeight }]} contentContainerStyle={styles.texts}>
      <StepTexts step={step} />
    </ScrollView>
  );
});

const useStyles = makeStyles(({ deviceInfo, spacing }, { isFaded }: { isFaded: boolean }) => ({
  area: {
    flex: 1,
    marginTop: deviceInfo.isTablet ? TOOLBAR_HEIGHTS.tablet : TOOLBAR_HEIGHTS.phone,
    opacity: isFaded ? 0.4 : 1,
  },
  texts: { gap: spacing.s, paddingTop: spacing.sm, paddingHorizontal: spacing.sm },
}));
