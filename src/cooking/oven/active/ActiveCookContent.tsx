/*
 * Chooses the card for an oven's cook from its state and feeds it with times, segments and
 * settings. `ActiveCookContent` reads the process and hands over to `CookComplete`, `KeepWarm` or
 * `RunningCook`. `RunningCook` gathers texts, progress, buttons and steps from separate hooks that
 * share the same device and process ids, and merges them into a single `OvenCard`.
 */
import { memo } from 'react';
import { getCookStepCardProps } from '@/cooking/oven/active/cookStepCard';
import { OvenCard } from '@/cooking/oven/cards/OvenCard';
import { useCookSteps } from '@/cooking/oven/steps/useCookSteps';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useFlag } from '@/state/featureFlags/useFlag';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { CookComplete } from './CookComplete';
import { KeepWarm } from './KeepWarm';
import type { CookAnalytics } from './logCookClick';
import { type OvenCookIds, useToafActiveCook } from './useToafActiveCook';
import { useToafActiveCookButtons } from './useToafActiveCookButtons';
import { useToafActiveCookCopies } from './useToafActiveCookCopies';
import { useToafActiveCookProgress } from './useToafActiveCookProgress';

interface Props extends OvenCookIds {
  analytics: CookAnalytics;
}

/** Card of an oven's cook, which is running, complete or keeping the food warm. */
export const ActiveCookContent = memo(function ActiveCookContent({ deviceId, processId, analytics }: Props) {
  const { isCompleted, isKeepWarm, stateRemainingTime } = useToafActiveCook({ deviceId, processId });
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const { segments = NO_SEGMENTS, currentCookSetting } = useToafActiveCookProgress({ deviceId, processId });
  // Only the first cooking session counts. Before a process or session exists, both times are 0.
  const { state_elapsed_time: elapsedTime = 0, total_elapsed_time: totalTime = 0 } =
    process?.cookingSessions?.[0] ?? {};
  const shared = { deviceId, analytics, segments, elapsedTime, processTimestamp: process?.timestamp ?? 0 };

  // Completion is tested before keeping warm, because a finished keep-warm phase also belongs on
  // the completion card, which gets `isKeepWarm` to tell the two apart. `displayTime` prefers the
  // set cooking time. If that is missing or 0, the time spent in the current state is taken off
  // the total: 1260 s in total with 60 s elapsed gives 1200 s.
  if (isCompleted) {
    return (
      <CookComplete
        {...shared}
        isKeepWarm={isKeepWarm}
        settings={currentCookSetting}
        remainingTime={stateRemainingTime}
        displayTime={currentCookSetting?.cooking_time || totalTime - elapsedTime}
      />
    );
  }
  if (isKeepWarm) return <KeepWarm {...shared} cookingMethod={currentCookSetting?.cooking_method} />;
  // A separate component, so the hooks for buttons, texts and steps run only while this card is
  // shown. They could not be called here after the early returns.
  return <RunningCook {...{ deviceId, processId, analytics }} />;
});

/**
 * One constant array keeps the `segments` prop identical between renders. A literal `[]` as the
 * default would be a new value each time and defeat the `memo` of `CookComplete`.
 */
const NO_SEGMENTS: readonly number[] = [];

function RunningCook({ deviceId, processId, analytics }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenActiveCook' });
  const ids = { deviceId, processId };
  const cook = useToafActiveCook(ids);
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const isConnected = useAppSelector((state) => isCookConnectedSelector(state, { deviceId }));
  const copies = useToafActiveCookCopies(ids);
  const progress = useToafActiveCookProgress({ ...ids, analytics });
  const { buttons, cookStepCardButtons, displayRemainingTime } = useToafActiveCookButtons({
    ...ids,
    analytics,
  });
  const steps = useCookSteps({ deviceId });
  const hasSteps = useFlag('toafCookSteps');
  // With the flag off, pressing the cook list does nothing.
  const openSteps = useStableCallback(() => {
    if (hasSteps) modalPortal.show('CookStepsDrawer', { deviceId });
  });

  const { isPreheating, isCookingTimerPaused, stateNotificationRemainingTime: alertTime } = cook;
  // A lost connection stops the countdown just as a pause does, since the displayed time could no
  // longer be confirmed by the oven.
  const isRunning = isConnected && !cook.isPaused;
  // Later spreads win, so a field in `steps` replaces one of the same name in `progress`.
  const step = getCookStepCardProps({ cook, process, isRunning, upNext: t('upNext'), ...progress, ...steps });
  // The time until the alert is shown if it is valid and not 0; otherwise the card falls back to
  // `displayRemainingTime`. The countdown also stands still during preheating and while the
  // cooking timer is paused, and only the latter makes it blink.
  return (
    <OvenCard
      {...copies}
      dimmed={cook.isDimmed}
      disabled={cook.isDisabled}
      progressBarProps={progress.progressBarProps}
      progressBarButton={progress.progressBarButtonProps}
      cookStepCardProps={step && { ...step, ...cookStepCardButtons }}
      buttons={buttons}
      onPressCookList={openSteps}
      timeProps={{
        remainingTime: (steps.isStateNotificationTimeValid && alertTime) || displayRemainingTime,
        processTimestamp: process?.timestamp,
        isEnabled: isRunning && !isPreheating && !isCookingTimerPaused,
        shouldBlink: isCookingTimerPaused,
      }}
    />
  );
}
