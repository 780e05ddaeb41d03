/*
 * Shows the current and the next step of a cook on a card, and opens a dialog with all steps when
 * the card is pressed. The cook's steps come from useThermometerOverview, while the instructions
 * before the cook are read from the store by device and probe address. For cooks that aren't set
 * up manually, an effect requests the missing instructions once the app is idle, and the selector
 * picks them up when they arrive. The card itself never displays these instructions: it only hands
 * them to the dialog together with the steps.
 */
import { memo, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { whenIdle } from '@/base/whenIdle';
import { getThermometerResults } from '@/cooking/presets/presetResults';
import { ERROR_OPACITY } from '@/cooking/thermometer/state/sensorKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceCategoryNodesSelector } from '@/state/calculator/selectors';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { modelNumberSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { getProcessInstructions } from '@/state/process/probeCooks';
import { uniqueProcessesInstructionsSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { CookOverviewStep, PreCookInstruction } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { OverviewStepText } from './OverviewStepText';
import { useProbeErrorState } from './useProbeErrorState';
import { StepStatus, useThermometerOverview } from './useThermometerOverview';

/**
 * One shared array, so that the selector returns the same reference as long as there are no
 * instructions. A new [] on each call would look like a change to everything that compares by
 * reference.
 */
const NONE: PreCookInstruction[] = [];
/** Up to this number of steps, the dialog needn't scroll, and the user can close it by swiping. */
const MAX_SWIPED_STEPS = 4;

interface Props {
  /**
   * This field and the next three are collected as `cook` and go to useThermometerOverview
   * unchanged.
   */
  cookingStateNotifications: readonly CookingStateNotification[] | undefined;
  stateNotificationId: string | undefined;
  isStart: boolean;
  /**
   * A finished cook's card consists of the header alone, but pressing it still opens the dialog.
   */
  isFinished: boolean;
  /**
   * Without a session, no preset is requested.
   */
  sessionId?: string;
  probeAddress?: string;
  deviceId?: string;
  /** How the cook was set up, for example manually or by a preset. */
  sessionType: CookingCategory | undefined;
}

/**
 * Returns the steps before the cook, which the preset of a probe's cook describes. Empty until the preset is loaded.
 */
function preCookSelector(state: RootState, { deviceId, address }: { deviceId: string; address: string }) {
  // This object is new on each call. That causes no extra renders, because only the instructions
  // found through it are returned.
  const records = {
    processes: uniqueProcessesSelector(state),
    devices: uniqueDevicesSelector(state),
    instructions: uniqueProcessesInstructionsSelector(state),
  };
  // The path leads from the probe's process to its preset. Each link can be missing, for example
  // before the process instructions are loaded.
  const path = getProcessInstructions(records, { deviceId, address })?.preset?.path ?? '';
  const modelNumber = modelNumberSelector(state, { deviceId });
  // Nodes are grouped by the device's model, so both the model number and the path are needed to
  // find the preset.
  const node = deviceCategoryNodesSelector(state, { modelNumber })?.[path];
  // The node is undefined as long as the path isn't found, so getThermometerResults has to accept
  // undefined.
  return getThermometerResults(node).pre_cook_instructions ?? NONE;
}

/**
 * Returns the current step and the one after it. With five steps and the current one at index 2,
 * slice(2, 4) gives the steps at 2 and 3.
 */
function getNearSteps(steps: readonly CookOverviewStep[]): readonly CookOverviewStep[] {
  // If no step is current, findIndex returns -1, which slice would count from the end: for five
  // steps, slice(-1, 1) is empty. Raised to 0, it gives the first two steps instead.
  const current = Math.max(
    0,
    steps.findIndex(({ status }) => status === StepStatus.Current),
  );
  // At the last step, slice stops at the end of the list and returns that step alone. An empty
  // list stays empty.
  return steps.slice(current, current + 2);
}

/** Progress of a cook, from the heat to the table. Pressing it opens all steps. */
export const CookingOverview = memo(function CookingOverview({
  sessionId = '',
  probeAddress = '',
  deviceId = '',
  sessionType,
  ...cook
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { retrieveSingleProcessInstructions } = useSliceActions('Process');
  const { steps } = useThermometerOverview(cook);
  // An error only dims the card. It can still be pressed.
  const { hasError } = useProbeErrorState({ probeAddress, sessionId });
  const preCookInstructions = useAppSelector((state) =>
    preCookSelector(state, { deviceId, address: probeAddress }),
  );
  const styles = useStyles({ hasError });

  // As an effect event, this reads the latest props and instructions when the idle callback runs,
  // not those from when it was scheduled. If the instructions arrive in the meantime, nothing is
  // requested. It also keeps them out of the effect's dependencies, so that only another session
  // schedules a new request.
  const fetchPreset = useEffectEvent(() => {
    // An undefined session type isn't manual, so the request is still made.
    if (sessionType === COOKING_CATEGORY.MANUAL || preCookInstructions.length > 0) return;
    retrieveSingleProcessInstructions({ sessionId });
  });
  // Load the preset when the app is idle, because only the opened overview needs it.
  useEffect(() => (sessionId ? whenIdle(fetchPreset) : undefined), [sessionId]);

  function open() {
    logClick(SCREENS.THERMOMETER_ACTIVE_COOK, {
      component_name: ComponentNames.cooking_overview,
      feature_code: 'active_cook',
      component_content_id: sessionId,
    });
    // Two instructions and three steps make 5, which is more than 4, so the dialog is long. Two
    // and two make 4, which isn't. Without instructions, the dialog never counts as long, whatever
    // the number of steps.
    const isLong =
      preCookInstructions.length > 0 && preCookInstructions.length + steps.length > MAX_SWIPED_STEPS;
    // A long dialog gets an explicit undefined as its swipe direction, so that a swipe scrolls the
    // list rather than closing it. A short one gets no options and keeps the defaults.
    const options = isLong ? { swipeDirection: undefined } : undefined;
    // The dialog needs the probe's address to choose pictures that suit the probe's model.
    modalPortal.show('CookingOverviewModal', { steps, preCookInstructions, probeAddress }, options);
  }

  return (
    <PressableOpacity onPress={open} style={styles.card}>
      <View style={styles.header}>
        <Typography variant="title3" style={styles.title}>
          {t('cookingOverview')}
        </Typography>
        <Icon name="expand" size={16} color="surfaceNeutral" />
      </View>
      {!cook.isFinished && (
        <>
          {getNearSteps(steps).map((step, index) => (
            <OverviewStepText
              // biome-ignore lint/suspicious/noArrayIndexKey: a cook can have two steps with the same name
              key={index}
              step={step}
              hasDescription={step.status === StepStatus.Current}
            />
          ))}
          <View style={styles.fade} />
        </>
      )}
    </PressableOpacity>
  );
});

/**
 * The gradient appends 00 to the card's colour as its alpha digits, so surfaceSecondaryCard must
 * be written as # and six digits. The card clips its content, which keeps the fade within the
 * rounded corners, and the fade ignores touches so that they reach the card.
 */
const useStyles = makeStyles(({ colors, spacing }, { hasError }: { hasError: boolean }) => ({
  card: {
    gap: spacing.sm,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfaceSecondaryCard,
    overflow: 'hidden',
    opacity: hasError ? ERROR_OPACITY : 1,
  },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.s },
  title: { flexShrink: 1 },
  // Fades out the next step at the bottom of the card.
  fade: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 50,
    pointerEvents: 'none',
    backgroundImage: `linear-gradient(to bottom, ${colors.surfaceSecondaryCard}00, ${colors.surfaceSecondaryCard})`,
  },
}));
