import { memo } from 'react';
import { ScrollView } from 'react-native';
import { InsertProbeNote } from '@/cooking/setup/InsertProbeNote';
import { useAppSelector } from '@/state/access/hooks';
import { recordedDataSelector } from '@/state/device/selectors';
import {
  guidedIdSelector,
  isLinkedToGuidedCookingSelector,
  isWithoutApplianceSelector,
  progressIndexSelector,
  shouldBeLinkedToGuidedCookingSelector,
  subDeviceIdSelector,
} from '@/state/guidedCooking/selectors';
import { AlertText } from '@/ui/design/controls/AlertText';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { isProbeStartSelector } from '../engine/steps/stepCook';
import type { CarouselItem } from '../shared/carouselItems';
import { StepTexts } from '../shared/StepTexts';
import { getWarningTextMessage, stepWarningSelector, WarningTextType } from '../shared/stepWarning';
import { useStepSelector } from '../shared/useForegroundStep';
import { useStageTexts } from '../shared/useStageTexts';
import { TOOLBAR_HEIGHTS } from '../toolbar/ToolbarFrame';
import { useIsCurrentPageShown } from './useCTA';

interface Props {
  step: CarouselItem;
  /** Whether the recipe is at this step. */
  isCurrentStep: boolean;
  recipeId: string;
  footerHeight: number;
}

/** The lower half of a step's page: texts and warnings. */
export const BottomContent = memo(function BottomContent({
  step,
  isCurrentStep,
  recipeId,
  footerHeight,
}: Props) {
  const isCurrentPageShown = useIsCurrentPageShown();
  const progressIndex = useAppSelector((state) => progressIndexSelector(state, { recipeId }));
  const isReady = useAppSelector(
    (state) =>
      !shouldBeLinkedToGuidedCookingSelector(state, { recipeId, index: progressIndex }) ||
      isLinkedToGuidedCookingSelector(state, { recipeId }),
  );
  const isReader = useAppSelector((state) => isWithoutApplianceSelector(state, { recipeId }));
  // Steps are faded while they aren't due or still need an appliance. Users without a suitable appliance only read, so
  // nothing is faded for them.
  const isFaded = !isReader && (!isCurrentPageShown || !isReady);
  const styles = useStyles({ isFaded, footerHeight });
  return (
    <ScrollView style={styles.area} contentContainerStyle={styles.texts}>
      {step.hasMagicStack ? <StageTexts step={step} recipeId={recipeId} /> : <StepTexts step={step} />}
      {isCurrentStep && <StepWarning recipeId={recipeId} />}
      {isCurrentStep && <ProbeNote />}
    </ScrollView>
  );
});

function StageTexts({ step, recipeId }: Pick<Props, 'step' | 'recipeId'>) {
  const { title, description } = useStageTexts(step, recipeId);
  return (
    <>
      <Typography variant="h6" role="heading">
        {title}
      </Typography>
      <Typography variant="body2">{description}</Typography>
    </>
  );
}

/** Warns if the step starts a cook while its probe is still in hot food or in the fire. */
function ProbeNote() {
  const recordedDataId = useStepSelector(guidedIdSelector);
  const { target_temp, remove_temp } =
    useAppSelector((state) => recordedDataSelector(state, { recordedDataId })) ?? {};
  const cook = { probe_address: useStepSelector(subDeviceIdSelector), target_temp, remove_temp };
  return <InsertProbeNote cooks={useStepSelector(isProbeStartSelector) ? [cook] : []} textAlign="left" />;
}

function StepWarning({ recipeId }: Pick<Props, 'recipeId'>) {
  const warning = useAppSelector((state) => stepWarningSelector(state, { recipeId }));
  return (
    <AlertText variant="caption" color="textDestructiveSecondary">
      {warning === WarningTextType.NONE ? undefined : getWarningTextMessage(warning)}
    </AlertText>
  );
}

const useStyles = makeStyles(
  ({ deviceInfo, spacing }, { isFaded, footerHeight }: { isFaded: boolean; footerHeight: number }) => ({
    area: {
      flex: 1,
      marginTop: deviceInfo.isTablet ? TOOLBAR_HEIGHTS.tablet : TOOLBAR_HEIGHTS.phone,
      opacity: isFaded ? 0.4 : 1,
    },
    texts: {
      gap: spacing.s,
      paddingTop: spacing.sm,
      paddingHorizontal: spacing.sm,
      paddingBottom: footerHeight + spacing.s,
    },
  }),
);
