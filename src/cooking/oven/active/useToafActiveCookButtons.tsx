/*
 * Turns the state of one oven cook into the props of the buttons that act on it: the row below the
 * card and the pair on the step card. `getButtonRow` and `getStepButtons` choose buttons by name,
 * and two tables here map those names to labels, styles and handlers. The handlers send commands
 * through store actions, while trackers and the ending state disable buttons during a request. The
 * time buttons work through `useTimeAdjustment`, whose remaining time is returned too, so that the
 * display agrees with the user's presses.
 */
import { TOAST_ADJUST_SECOND } from '@/base/catalogue/cookingFunctions';
import { StateReason } from '@/base/catalogue/ovenStates';
import { useEndConfirmation } from '@/cooking/setup/useEndConfirmation';
import { hasContinued, hasExtendedWait } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { ButtonProps } from '@/ui/design/controls/Button';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import { useCookSteps } from '../steps/useCookSteps';
import { useTimeAdjustment } from '../useTimeAdjustment';
import { getButtonRow, getStepButtons, type RowButton, type StepButton } from './cookButtons';
import { type CookAnalytics, logCookClick } from './logCookClick';
import { useEndOvenCook } from './useEndOvenCook';
import { useJoinCook } from './useJoinCook';
import { type OvenCookIds, useToafActiveCook } from './useToafActiveCook';
import { useToafActiveCookProgress } from './useToafActiveCookProgress';

/** Delay in ms before a change of a toast's time is sent. Presses within this delay are sent as one change. */
const COLLECT_MS = 500;

interface Cook extends OvenCookIds {
  /** Parameters added to every analytics event. */
  analytics?: CookAnalytics;
}

export function useToafActiveCookButtons({ deviceId, processId, analytics }: Cook) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenActiveCook' });
  const { colors } = useTheme();
  const cook = useToafActiveCook({ deviceId, processId });
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const session = process?.cookingSessions?.[0];
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const { activeStepTitle } = useCookSteps({ deviceId });
  const progress = useToafActiveCookProgress({ deviceId, processId, analytics });
  const { joinButton, ...people } = useJoinCook({ deviceId, sessionId: processId });
  const { handleContactSupport } = useContactUs();
  // Without a process the timestamp falls back to 0, so the reading keeps its shape and the hooks
  // below can still run on every render.
  const reading = { remainingTime: cook.stateRemainingTime, processTimestamp: process?.timestamp ?? 0 };
  const { adjust, remainingTime } = useTimeAdjustment({
    deviceId,
    processId,
    reading,
    collectMs: COLLECT_MS,
    // Logging happens here and not in the press handlers, so the event carries the seconds handed
    // to this callback rather than those of a single press.
    onSent: (seconds) =>
      logCookClick(analytics, {
        component_name: ComponentNames.edit_active_cook,
        extra_attributes: { adjust: seconds },
      }),
  });
  const { removeProcess } = useSliceActions('Process');
  const { endCook, isEnding } = useEndOvenCook({ deviceId, sessionId: processId });
  const mayEnd = useCanEndCook({ deviceId, sessionId: processId });
  const { delayCook, ackCookAlert, resumeCook } = useSliceActions('Device');
  const delaying = useTrackedCommands(deviceId);
  const stepping = useTrackedCommands(deviceId);
  const confirmAndEndCook = useEndConfirmation({ deviceId, sessionId: processId });
  // Waiting and continuing have a tracker each, but either one blocks the buttons of both.
  // Otherwise the user could ask for more time while a confirmation of the same step is still
  // open.
  const isBusy = delaying.isBusy || stepping.isBusy;

  const log = (component_name: string) =>
    logCookClick(analytics, { component_name, component_content: activeStepTitle });

  function extendWait() {
    delayCook({
      deviceId,
      sessionId: processId,
      requestId: delaying.follow(hasExtendedWait(session, processId)),
    });
    log(ComponentNames.cooking_steps_wait);
  }
  function continueCook() {
    const command = { deviceId, sessionId: processId, requestId: stepping.follow(hasContinued(processId)) };
    // A second cook that waits is resumed. Any other step is confirmed by acknowledging the
    // session's latest notification, whose id tells the oven which alert is meant. Both commands
    // share one tracker.
    if (cook.isWaitingSecondCook) resumeCook(command);
    else ackCookAlert({ ...command, actionId: session?.state_notification?.last_notification });
    log(ComponentNames.cooking_steps_next);
  }
  function close() {
    // Whoever may end the cook ends it for everyone.
    if (mayEnd) endCook();
    // Remove the cook only from this phone. Its owner must still be able to read why it stopped.
    else removeProcess({ sessionId: processId, userIntended: true });
  }
  // The confirmed action is `close`, so the permission is checked there for this button too. The
  // Close button calls the same function without asking first.
  const end = () =>
    confirmAndEndCook(close, {
      title: t('endCook'),
      text: t('endCookDescription'),
      button: t('endCookButton'),
    });

  const cookingMethod = cook.currentCookSetting?.cooking_method;
  // Used as it is on the step card, and with the primary variant in the row below.
  const cookOn = {
    variant: 'tertiary',
    children: t('progressButton', { cookingMethod }),
    onPress: progress.handleOpenAddTimeDrawer,
  } as const;
  // Must come before the table below, because the style of Close depends on the length of the row:
  // tertiary when it stands alone, secondary beside another button.
  const row = getButtonRow({ cook, session, ...people });
  // Shared by Close and End, since both can end the cook: while it is ending, neither can be
  // pressed again.
  const ending = {
    disabled: isEnding,
    'aria-busy': isEnding,
    rightComponent: isEnding && <Spinner color={colors.textPrimary} />,
  };
  // The record type demands an entry for each name that `getButtonRow` can return, so a new name
  // without props fails to compile. Entries are built on each render, even those that the row
  // leaves out.
  const rowButtons: Record<RowButton, ButtonProps> = {
    spinner: {
      variant: 'tertiary',
      disabled: true,
      'aria-busy': true,
      accessibilityLabel: t('joinCook'),
      rightComponent: <Spinner color={colors.textPrimary} />,
    },
    join: joinButton,
    support: { variant: 'transparent', children: t('contactSupport'), onPress: handleContactSupport },
    close: {
      ...ending,
      variant: row.length > 1 ? 'secondary' : 'tertiary',
      children: t('close'),
      onPress: close,
    },
    cookOn: { ...cookOn, variant: 'primary' },
    end: { ...ending, variant: 'destructiveSecondaryOnSurface', children: t('endCook'), onPress: end },
    here: {
      variant: 'primary',
      children: t('hereButton'),
      disabled: isBusy || !isConnected,
      onPress: extendWait,
    },
  };

  const seconds = TOAST_ADJUST_SECOND;
  // Common to Next and Start. Besides an open command, a timer paused by the open door disables
  // them. The key contains the step's title, so it changes from step to step, while Start replaces
  // it with a fixed one.
  const next = {
    variant: 'secondary',
    textTransform: 'none',
    disabled: isBusy || session?.state_reason === StateReason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN,
    actionKey: `next ${activeStepTitle}`,
    onPress: continueCook,
  } as const;
  const stepButtons: Record<StepButton, ButtonProps> = {
    minus: {
      variant: 'tertiary',
      textTransform: 'none',
      children: t('minusTimeButton', { seconds }),
      onPress: () => adjust(-seconds),
    },
    plus: {
      variant: 'tertiary',
      textTransform: 'none',
      children: t('addTimeButton', { seconds }),
      onPress: () => adjust(seconds),
    },
    cookOn,
    wait: { variant: 'tertiary', children: t('wait'), disabled: isBusy, onPress: extendWait },
    next: { ...next, children: t('next') },
    start: { ...next, actionKey: 'start', children: t('start') },
  };
  // Undefined if the cook has no step to act on, and then the card gets no buttons at all. A step
  // has a right button, but the left one may be missing.
  const step = getStepButtons({ cook, session, isJoined: people.isJoined });

  return {
    /** Buttons below the card. */
    buttons: row.length > 0 ? row.map((name) => rowButtons[name]) : undefined,
    cookStepCardButtons: step && {
      left: step.left && stepButtons[step.left],
      right: stepButtons[step.right],
    },
    /** Remaining seconds as of the last report, including the user's latest changes. */
    displayRemainingTime: remainingTime,
  };
}
