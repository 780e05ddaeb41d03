/*
 * Combines what the store knows about a cook and its probe into the state and handlers that a view
 * needs. The selected facts, the confirm window and the clock go into `deriveCookState`, and its
 * result then steers the handlers and the button's fill animation. Handlers dispatch slice
 * actions, whose effects return through the selectors. Kept locally are the session whose process
 * was seen and the last confirmation sent to the hub.
 */
import { useMemo, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { useEndConfirmation } from '@/cooking/setup/useEndConfirmation';
import { getRequestId } from '@/devices/protocol/requestId';
import { CookControlEnum, canWrite } from '@/devices/sharing/permissions';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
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
import { useButtonFillAnimation } from '@/ui/shared/progress/useButtonFillAnimation';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import {
  getTimeToNextAlert,
  isCookUnchanged,
  type ProbeCook,
  selectCookContext,
  selectProbeState,
} from './cookFacts';
import { type CookStateInput, type DerivedCookState, deriveCookState } from './cookState';
import { CONFIRM_WINDOW_MS, useAlertConfirmWindow } from './useAlertConfirmWindow';

export type ThermometerCookState = ReturnType<typeof useThermometerCookState>;

export function useThermometerCookState({ deviceId, probeAddress, sessionId }: ProbeCook) {
  const probe = useAppSelector((state) => selectProbeState(state, { deviceId, probeAddress }), shallowEqual);
  const { recordedInternalTemp, isInsertionWarningDismissed, ...facts } = useAppSelector(
    (state) => selectCookContext(state, { deviceId, probeAddress, sessionId }),
    shallowEqual,
  );
  // `isCookUnchanged` decides which reports render the view again. If it treats a report as
  // unchanged, `process` stays the previous object, so the fields that it ignores can be older
  // than in the store.
  const process = useAppSelector(
    (state) => uniqueProcessSelector(state, { processId: sessionId }),
    isCookUnchanged,
  );
  // Remembers that this view has seen the cook's process, even after the process is removed. That
  // separates a cook that ended while the view was open from one that was already gone. Storing
  // the id instead of a flag resets the answer when the session changes, and the comparison below
  // keeps the update during render from looping.
  const [seenSession, setSeenSession] = useState<string>();
  if (process && sessionId && seenSession !== sessionId) setSeenSession(sessionId);
  const hasSeenProcess = !!sessionId && seenSession === sessionId;

  const isTapWindowOpen = useAlertConfirmWindow(sessionId, process);
  const now = useActiveClock(getTimeToNextAlert(process));
  const cook = deriveCookState({ ...facts, process, probe, hasSeenProcess, isTapWindowOpen, now });

  const sharing = useSharing(deviceId, sessionId);
  const actions = useCookActions({ deviceId, sessionId, process, ...cook });
  // The duration has to equal the confirm window, or the button would be full before or after the
  // alert closes. Once the removal is reached, the animation doesn't run and the button rests at
  // 100.
  const loadingPercentage = useButtonFillAnimation({
    durationMs: CONFIRM_WINDOW_MS,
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

/**
 * Joining depends on the role alone. Control of the cook is decided by `useCanEndCook`, which also
 * admits a user with the VIEW role who has joined the cook.
 */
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
    /** Whether the user may confirm the cook's alerts and change its settings. */
    canControlCook: useCanEndCook({ deviceId, sessionId }),
    handleJoinCook: useStableCallback(handleJoinCook),
  };
}

/**
 * `process` is needed besides the derived state because its absence means that the hub has closed
 * the cook, which changes what the handlers do.
 */
type ConfirmableState = Pick<
  DerivedCookState,
  'isRemovalReached' | 'isFinished' | 'triggeredNotificationId' | 'measuredTemp'
> &
  Pick<CookStateInput, 'process'>;

function useCookActions({
  deviceId,
  sessionId,
  process,
  isRemovalReached,
  isFinished,
  triggeredNotificationId,
  measuredTemp,
}: Omit<ProbeCook, 'probeAddress'> & ConfirmableState) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { goBack, isFocused } = useAppNavigation();
  const { ackCookAlert, registerRecordedData } = useSliceActions('Device');
  const { endCook, removeProcess, removeSessionDetail, updateSessionDetail, updateUniqueProcess } =
    useSliceActions('Process');
  // The alert's id is kept with the request, so that later reports can be compared with the alert
  // that was confirmed.
  const [confirmation, setConfirmation] = useState<{ requestId: number; alertId: string | undefined }>();
  const { requestId, alertId } = confirmation ?? {};
  const { loading: isConfirming = false, error } = useCommandResponse({ requestId, deviceId });
  const { notification_id: currentId, is_running } = process?.state_notification ?? {};
  // Show no error if the hub has continued the cook: then only its answer was lost.
  if (error && is_running && currentId === alertId) setConfirmation(undefined);
  // If the confirmation was cleared above, React repeats the render without a request before it
  // runs effects, so the error of a lost answer isn't shown.
  useErrorToast({ error, deviceId });

  /** Tells the hub that the user has done what the alert asked for. The hub then continues the cook. */
  function acknowledge(alertId: string | undefined) {
    // The same id goes into the local state and the command, which is how `useCommandResponse`
    // finds the answer.
    const next = getRequestId('v2');
    setConfirmation({ requestId: next, alertId });
    ackCookAlert({ deviceId, sessionId, alertId, requestId: next });
  }

  const handleStart = useStableCallback(() => {
    if (!sessionId || isConfirming) return;
    acknowledge(process?.state_notification?.notification_id);
    impactLight();
  });

  const handleTapToContinue = useStableCallback(() => {
    if (!sessionId || isConfirming) return;
    // After the removal, the hub waits at the rest rule while the last raised alert is still that
    // of the removal. The confirmation therefore needs the id of the rest rule, not
    // `triggeredNotificationId`.
    const restRuleId = getCookingNotificationId({
      notificationCategory: NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE,
      cookingStateNotifications: process?.cooking_state_notifications,
    });
    // If the hub has already closed the cook, only store that the food is off the heat, and its temperature.
    const ending = { isOnHeat: false, internalTemp: measuredTemp };
    if (!process) updateSessionDetail({ sessionId, session: ending });
    else if (isRemovalReached && restRuleId) acknowledge(restRuleId);
    else {
      // The hub isn't waiting here, so the confirmation is only stored with the cook, where all
      // its views find it. A reached removal without a rest rule also ends up here.
      updateUniqueProcess({ sessionId, process: { confirmedEvent: triggeredNotificationId } });
    }
    impactLight();
  });

  // The view closes right after the dispatch, without waiting for the hub's answer.
  const handleFinish = useStableCallback(() => {
    if (sessionId) {
      // If the hub has already ended the cook, only its summary has to be removed.
      if (process) endCook({ deviceId, sessionId, isFinished });
      else removeProcess({ sessionId, userIntended: true });
      // Keep the details of a running cook. If the hub doesn't end the cook, its card needs them for the summary.
      if (!process || isFinished) removeSessionDetail(sessionId);
    }
    // Don't close another screen that has opened above this one while the question was open.
    if (isFocused()) goBack();
  });

  // `handleFinish` is passed on as the action to confirm. It checks the session itself, so
  // `handleEndCook` doesn't have to.
  const confirmAndEndCook = useEndConfirmation({ deviceId, sessionId: sessionId ?? '' });
  const handleEndCook = useStableCallback(() =>
    confirmAndEndCook(handleFinish, {
      title: t('endCookTitle'),
      text: t('endCookDescription'),
      button: t('endCook'),
    }),
  );

  const handleDismissInsertionWarning = useStableCallback(() => {
    if (sessionId) registerRecordedData({ id: sessionId, data: { isInsertionWarningDismissed: true } });
  });

  // A new handler has to be added to both the object and the dependencies, or views could keep an
  // outdated one.
  return useMemo(
    () => ({
      /** Whether the hub still has to answer the last confirmation. */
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
