import { ScrollView, View } from 'react-native';
import { InsertProbeNote } from '@/cooking/setup/InsertProbeNote';
import { useAppSelector } from '@/state/access/hooks';
import type { FlattenedStep } from '@/state/guidedCookingV2/document';
import { selectIsTV12OnlyRecipe, selectSelectedProbe } from '@/state/guidedCookingV2/selectors';
import type { StepProgressEntry } from '@/state/guidedCookingV2/types';
import { Icon } from '@/ui/design/controls/Icon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { readTargetTemps } from '../appliances/targets';
import { selectButtonType } from '../session/actionButton';
import { PanNotice } from './PanNotice';
import { StepTip } from './StepTip';
import { TOOLBAR_HEIGHT } from './Toolbar';

interface Props {
  step: FlattenedStep;
  stepProgress: StepProgressEntry | undefined;
  /** Whether the recipe is at this step. The user can also read other steps. */
  isCurrent: boolean;
  totalSteps: number;
  footerHeight: number;
}

const CHECK_SIZE = 20;

/** The lower half of a step's page, with the instructions. */
export function BottomContent({ step, stepProgress, isCurrent, totalSteps, footerHeight }: Props) {
  const styles = useStyles({ isCurrent });
  return (
    <View collapsable={false} style={[styles.area, { paddingBottom: footerHeight }]}>
      <View style={styles.header}>
        <Typography role="heading" variant="headline" color="textSecondary" style={styles.section}>
          {step.section}
        </Typography>
        {stepProgress?.completed && <Icon name="checkOnCircle" size={CHECK_SIZE} color="textAccent" />}
        <View style={styles.pill}>
          <Typography variant="caption1">{`${step.step_number}/${totalSteps}`}</Typography>
        </View>
      </View>
      <ScrollView contentContainerStyle={styles.texts}>
        <View>
          {isCurrent && <PanNotice />}
          <Typography variant="body">{step.text}</Typography>
        </View>
        {isCurrent && <ProbeNote step={step} />}
        <StepTip step={step} />
      </ScrollView>
    </View>
  );
}

/** Reminds the user to insert the probe before the step starts a hub's cook. */
function ProbeNote({ step: { probe_instruction } }: Pick<Props, 'step'>) {
  const isProbeNeeded = useAppSelector(
    (state) => selectIsTV12OnlyRecipe(state) && selectButtonType(state) === 'start_cooking',
  );
  const probe_address = useAppSelector(selectSelectedProbe)?.address;
  const { targetTempF: target_temp, removeTempF: remove_temp } = readTargetTemps(
    probe_instruction?.parameters,
  );
  return (
    <InsertProbeNote
      cooks={isProbeNeeded ? [{ probe_address, target_temp, remove_temp }] : []}
      textAlign="left"
    />
  );
}

/** Extra space below the toolbar, which covers the border between the two halves of the page. */
const RISE = { phone: 4, tablet: 8 };

const useStyles = makeStyles(({ colors, deviceInfo, spacing }, { isCurrent }: { isCurrent: boolean }) => ({
  area: {
    flex: 1,
    paddingTop: TOOLBAR_HEIGHT + (deviceInfo.isTablet ? RISE.tablet : RISE.phone),
    opacity: isCurrent ? 1 : 0.5,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.s,
    paddingVertical: spacing.s,
    paddingHorizontal: spacing.sm,
  },
  section: { flex: 1 },
  pill: {
    paddingVertical: spacing.xs,
    paddingHorizontal: spacing.s,
    borderRadius: 100,
    backgroundColor: colors.surfacePrimaryCard,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  texts: { gap: spacing.sm, paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
}));
