import { useMemo, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { useEndQuestion } from '@/cooking/setup/useEndQuestion';
import { getRequestId } from '@/devices/protocol/requestId';
import { CookControlEnum, canWrite } from '@/devices/sharing/permissions';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { deviceRoleSelector } from '@/state/device/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { useErrorToast } from '@/state/hooks/useErrorToast';
import { getCookingNotificationId } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useFill } from '@/ui/shared/progress/useFill';
import { useStable } from '@/ui/shared/useStable';
import { getTimeLeft, isSameCook, type ProbeCook, selectCookFacts, selectProbeFacts } from './cookFacts';
import { type CookFacts, type CookJudgement, judgeCook } from './cookState';
import { TAP_WINDOW_MS, useTapWindow } from './useTapWindow';

export type ThermometerCookState = ReturnType<typeof useThermometerCookState>;

/** What the app says of one probe's live cook, and what the user can do about it. */
export function useThermometerCookState({ deviceId, probeAddress, sessionId }: ProbeCook) {
  const probe = useAppSelector((state) => selectProbeFacts(state, { deviceId, probeAddress }), shallowEqual);
  const { recordedInternalTemp, isInsertionWarningDismissed, ...facts } = useAppSelector(
    (state) => selectCookFacts(state, { deviceId, probeAddress, sessionId }),
    shallowEqual,
  );
  const process = useAppSelector(
    (state) => uniqueProcessSelector(state, { processId: sessionId }),
    isSameCook,
  );
  const [seenSession, setSeenSession] = useState<string>();
  if (process && sessionId && seenSession !== sessionId) setSeenSession(sessionId);
  const hasSeenProcess = !!sessionId && seenSession === sessionId;

  const isTapWindowOpen = useTapWindow(sessionId, process);
  const now = useActiveClock(getTimeLeft(process));
  const cook = judgeCook({ ...facts, process, probe, hasSeenProcess, isTapWindowOpen, now });

  const sharing = useSharing(deviceId, sessionId);
  const actions = useCookActions({ deviceId, sessionId, process, ...cook });
  const loadingPercentage = useFill({
    durationMs: TAP_WINDOW_MS,
    isRunning: cook.isTapToContinue && !cook.isRemovalReached,
    atRest: 100,
  });
  return {
    ...cook,
    ...sharing,
    ...actions,
    recordedInternalTemp,
    isInsertionWarningDismissed,
    loadingPercentage,
  };
}

function useSharing(deviceId: string, sessionId = '') {
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const { isJoinedCook, createdByMe, cookJoinResult, handleJoinCook, isLoadingSessionsCookingHistory } =
    useDeviceSharing({ deviceId, sessionId });
  return {
    joinedCook: isJoinedCook({ sessionId }),
    createdByMe,
    isLoadingPeople: !sessionId || isLoadingSessionsCookingHistory,
    cookJoinLoading: cookJoinResult.loading,
    showJoinCook: canWrite(CookControlEnum.JoinCook, role),
    /** Whether the user may confirm its alerts and change its settings. */
    canControlCook: useMayEndCook({ deviceId, sessionId }),
    handleJoinCook: useStable(handleJoinCook),
  };
}

type Judged = Pick<
  CookJudgement,
  'isRemovalReached' | 'isFinished' | 'triggeredNotificationId' | 'measuredTemp'
> &
  Pick<CookFacts, 'process'>;

function useCookActions({
  deviceId,
  sessionId,
  process,
  isRemovalReached,
  isFinished,
  triggeredNotificationId,
  measuredTemp,
}: Omit<ProbeCook, 'probeAddress'> & Judged) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { goBack, isFocused } = useAppNavigation();
  const { ackCookAlert, registerRecordedData } = useSliceActions('Device');
  const { endCook, removeProcess, removeSessionDetail, updateSessionDetail, updateUniqueProcess } =
    useSliceActions('Process');
  const [confirmation, setConfirmation] = useState<{ requestId: number; alertId: string | undefined }>();
  const { requestId, alertId } = confirmation ?? {};
  const { loading: isConfirming = false, error } = useCommandResponse({ requestId, deviceId });
  const { notification_id: currentId, is_running } = process?.state_notification ?? {};
  // The hub goes on, so only its answer got lost.
  if (error && is_running && currentId === alertId) setConfirmation(undefined);
  useErrorToast({ error, deviceId });

  /** The hub goes on with the cook when it knows that somebody has done what it asked for. */
  function acknowledge(alertId: string | undefined) {
    const next = getRequestId('v2');
    setConfirmation({ requestId: next, alertId });
    ackCookAlert({ deviceId, sessionId, alertId, requestId: next });
  }

  const handleStart = useStable(() => {
    if (!sessionId || isConfirming) return;
    acknowledge(process?.state_notification?.notification_id);
    impactLight();
  });

  const handleTapToContinue = useStable(() => {
    if (!sessionId || isConfirming) return;
    const restRuleId = getCookingNotificationId({
      notificationCategory: NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE,
      cookingStateNotifications: process?.cooking_state_notifications,
    });
    // It has cooked on since its hub closed the cook.
    const ending = { isOnHeat: false, internalTemp: measuredTemp };
    if (!process) updateSessionDetail({ sessionId, session: ending });
    else if (isRemovalReached && restRuleId) acknowledge(restRuleId);
    else {
      updateUniqueProcess({ sessionId, process: { confirmedEvent: triggeredNotificationId } });
    }
    impactLight();
  });

  const handleFinish = useStable(() => {
    if (sessionId) {
      // Of a cook that the hub has ended itself there is only the summary to put away.
      if (process) endCook({ deviceId, sessionId, isFinished });
      else removeProcess({ sessionId, userIntended: true });
      // One that can't be ended goes on, and its card finds the summary by this.
      if (!process || isFinished) removeSessionDetail(sessionId);
    }
    // Another screen may have come over this one while the drawer asked.
    if (isFocused()) goBack();
  });

  const askToEnd = useEndQuestion({ deviceId, sessionId: sessionId ?? '' });
  const handleEndCook = useStable(() =>
    askToEnd(handleFinish, {
      title: t('endCookTitle'),
      text: t('endCookDescription'),
      button: t('endCook'),
    }),
  );

  const handleDismissInsertionWarning = useStable(() => {
    if (sessionId) registerRecordedData({ id: sessionId, data: { isInsertionWarningDismissed: true } });
  });

  return useMemo(
    () => ({
      /** The hub hasn't answered yet. */
      isConfirming,
      handleStart,
      handleTapToContinue,
      handleFinish,
      handleEndCook,
      handleDismissInsertionWarning,
    }),
    [
      isConfirming,
      handleStart,
      handleTapToContinue,
      handleFinish,
      handleEndCook,
      handleDismissInsertionWarning,
    ],
  );
}
