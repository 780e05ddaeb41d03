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
  footerHeight: number;
}

/** The lower half of a step's page: its texts. */
export const BottomContent = memo(function BottomContent({ step, footerHeight }: Props) {
  const { currentStepIndex } = useGuidedCookingPage();
  const { index: progressIndex } = useForegroundStep();
  const isLinked = useStepSelector(isLinkedToGuidedCookingSelector);
  const mustBeLinked = useStepSelector(shouldBeLinkedToGuidedCookingSelector);
  const isReader = useStepSelector(isWithoutApplianceSelector);
  const isStepActive = currentStepIndex === progressIndex && (isLinked || !mustBeLinked);
  // Steps are faded while they aren't due or still need an oven. Users without an oven only read, so nothing is faded
  // for them.
  const styles = useStyles({ isFaded: !isStepActive && !isReader });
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
