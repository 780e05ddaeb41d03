/*
 * Gathers what a card needs to draw an oven cook's progress: bar segments, bar text, remaining and
 * estimated time, and a button for more resting time. Store data and the state from
 * useToafActiveCook go into the cookBar helpers, whose results are memoized together. The button
 * and the returned handler share one function, which asks for time with the method that is
 * running.
 */
import { useMemo } from 'react';
import { SessionCookingState } from '@/base/catalogue/ovenStates';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { ButtonProps } from '@/ui/design/controls/Button';
import type { ProgressBarProps } from '@/ui/shared/progress/ProgressBar';
import { getBarText, getEstimatedTime, getOvenWaitTime, getSegmentProgress, getSegments } from './cookBar';
import type { CookAnalytics } from './logCookClick';
import { useAddTime } from './useAddTime';
import { type OvenCookIds, useToafActiveCook } from './useToafActiveCook';

interface Cook extends OvenCookIds {
  /** Parameters added to every analytics event. */
  analytics?: CookAnalytics;
}

/** Returns the progress of the cook in an oven, and its remaining time. */
export function useToafActiveCookProgress({ deviceId, processId, analytics }: Cook) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenActiveCook' });
  const cook = useToafActiveCook({ deviceId, processId });
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const session = process?.cookingSessions?.[0];
  const probeAddress = session?.settings?.probe?.probe_address;
  const internalTemp = useAppSelector((state) => probeInternalTempSelector(state, { probeAddress }));
  const { isJoinedCook } = useDeviceSharing({ deviceId, sessionId: processId });
  const joinedCook = isJoinedCook({ sessionId: processId });
  const { askForTime } = useAddTime({ deviceId, sessionId: processId, analytics, content: 'rest_time' });

  const { currentCookSetting, isProbeActive, hasError } = cook;
  const handleOpenAddTimeDrawer = () => void askForTime(currentCookSetting);
  const cookingMethod = currentCookSetting?.cooking_method;
  const isResting = session?.state === SessionCookingState.REST;

  // The memo holds only as long as useToafActiveCook returns the same object, since the whole cook
  // is a dependency.
  const shown = useMemo(() => {
    const cookData = { cook, process, internalTemp };
    const segments = getSegments(process);
    // The probe flag and the text follow the spread, so they win over fields of the same name from
    // getSegmentProgress. An active probe marks the bar only if the session is temp_based.
    const progressBarProps: ProgressBarProps = {
      segments,
      ...getSegmentProgress(cookData),
      isProbeActive: isProbeActive && !!process?.cookingSessions?.[0]?.temp_based,
      text: getBarText(cookData, t),
    };
    // An error removes just the bar; the segments and both times are still returned.
    return {
      segments,
      /** If undefined, no progress bar is rendered. */
      progressBarProps: hasError ? undefined : progressBarProps,
      activeStepRemainingTime: getOvenWaitTime(cookData),
      estimatedTime: getEstimatedTime(cookData, t),
    };
  }, [cook, process, internalTemp, isProbeActive, hasError, t]);

  // Needs both a resting session and a user who has joined the cook, so someone who only watches
  // gets no button.
  const progressBarButtonProps: ButtonProps | undefined =
    isResting && joinedCook
      ? {
          variant: 'tertiary',
          children: t('progressButton', { cookingMethod }),
          onPress: handleOpenAddTimeDrawer,
        }
      : undefined;
  // The handler is returned even when the button is undefined, so a caller that uses it elsewhere
  // has to check joinedCook itself.
  return {
    ...shown,
    progressBarButtonProps,
    currentCookSetting,
    /** Whether the user takes part in the cook and can therefore control it. */
    joinedCook,
    handleOpenAddTimeDrawer,
  };
}
