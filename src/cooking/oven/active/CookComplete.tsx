import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { TOAST_ADJUST_SECOND } from '@/base/catalogue/cookingFunctions';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { StateReason } from '@/base/catalogue/ovenStates';
import { secondsToTimeText } from '@/base/time/durations';
import { getCookingFunctionSettings } from '@/cooking/oven/settings/cookingFunctionSettings';
import { formatCavityTemp } from '@/cooking/oven/settings/displayValues';
import { isKeepingWarm } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logImpression } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { CookingMethodSettings } from '@/state/device/cookReports';
import { processSessionIdSelector, stateReasonSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Animation, type AnimationControls } from '@/ui/design/controls/animation/Animation';
import { Button } from '@/ui/design/controls/Button';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Typography } from '@/ui/design/theme/Typography';
import { FinishedCard, fillingButton, SHOW_ADD_TIME_BUTTON_THRESHOLD } from './FinishedCard';
import { type CookAnalytics, logCookClick } from './logCookClick';
import { ProgressButton } from './ProgressButton';
import { useAddTime } from './useAddTime';
import { useEndOvenCook } from './useEndOvenCook';
import { useJoinCook } from './useJoinCook';

/** How long an oven may take to report the effect of an accepted command, in ms. */
const REPORT_WAIT_MS = 5000;

interface Props {
  deviceId: string;
  isKeepWarm: boolean;
  /** Settings of the method that ran. */
  settings: CookingMethodSettings | undefined;
  /**
   * In seconds. `elapsedTime` is the time since the oven's state began, `displayTime` the duration of the whole cook,
   * and `remainingTime` the time until the oven ends the cook by itself.
   */
  elapsedTime?: number;
  displayTime: number;
  remainingTime: number;
  /** Time of the report that contains these times, in ms. */
  processTimestamp: number;
  segments: readonly number[];
  analytics?: CookAnalytics;
}

/** Returns a summary of the cook, for example "Bake • 15m • 350°F". */
function useSummary(settings: CookingMethodSettings | undefined, displayTime: number): string {
  const { t } = useTranslation('components', { keyPrefix: 'ovenCookComplete' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  if (!settings) return '';
  const { cooking_method: cookingMethod, temp_level, shade_level } = settings;
  function getTemperature() {
    if (temp_level !== undefined) return t(`common:tempLevel.${temp_level as 0 | 1}`);
    if (shade_level !== undefined) return t('common:ovenProgress.shade', { shadeLevel: shade_level + 1 });
    return formatCavityTemp(settings, tempUnit) ?? '';
  }
  const textValues = { cookingMethod, temperature: getTemperature() };
  const time = secondsToTimeText(displayTime, { compact: true, hasSpace: false });
  const text =
    cookingMethod === CookingMethod.Toast
      ? t('cookCompleteSubTitle', textValues)
      : t('cookCompleteSubTitleWithTime', { ...textValues, time });
  return text.replace(/ • $/, '');
}

/** Card for the end of a cook, with confetti, or for the end of keeping the food warm. */
export const CookComplete = memo(function CookComplete({
  deviceId,
  isKeepWarm,
  settings,
  elapsedTime = 0,
  displayTime,
  remainingTime,
  processTimestamp,
  segments,
  analytics,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenCookComplete' });
  const sessionId = useAppSelector((state) => processSessionIdSelector(state, { deviceId })) ?? '';
  const reason = useAppSelector((state) => stateReasonSelector(state, { processId: sessionId }));
  const { updateSessionDetail } = useSliceActions('Process');
  const { endCook, isEnding } = useEndOvenCook({ deviceId, sessionId });
  const { keepWarm } = useSliceActions('Device');
  const people = useJoinCook({ deviceId, sessionId });
  const { isJoined } = people;
  const adding = useAddTime({ deviceId, sessionId, analytics, content: 'complete' });
  const [isReportPending, setReportPending] = useState(false);
  const warming = useTrackedCommands(deviceId, { onDone: () => setReportPending(true) });
  useEffect(() => {
    if (!isReportPending) return;
    const timer = setTimeout(() => setReportPending(false), REPORT_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isReportPending]);
  const summary = useSummary(settings, displayTime);
  const confetti = useRef<AnimationControls>(null);
  const [isCelebrated, setCelebrated] = useState(false);

  const logSeen = useEffectEvent(() =>
    logImpression(SCREENS.OVEN_CONTROL, {
      feature_code: 'active_cook',
      component_name: ComponentNames.cook_complete,
      ...analytics,
    }),
  );
  useEffect(() => void logSeen(), []);

  const cookingMethod = settings?.cooking_method;
  const isToast = cookingMethod === CookingMethod.Toast;
  const isWarmthOver = reason === StateReason.KEEP_WARM_DONE;
  /**
   * Whether the oven ended the cook because nobody responded to its alert. It then accepts no further commands for this
   * cook.
   */
  const wasTerminated = reason === StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK;
  const canFinish = isJoined && (!isKeepWarm || isWarmthOver) && !isEnding;
  // Keep the button busy until the oven reports the change. Otherwise users would press it again.
  const isWarming = warming.isBusy || (isReportPending && !isKeepWarm);
  const isBusy = adding.isLoading || isWarming || isEnding;

  function finish() {
    endCook();
    logCookClick(analytics, { component_name: ComponentNames.cook_complete });
  }
  function startKeepWarm() {
    keepWarm({ deviceId, requestId: warming.follow(isKeepingWarm(sessionId)), sessionId });
    logCookClick(analytics, { component_name: ComponentNames.keep_warm });
  }
  function endCelebration() {
    setCelebrated(true);
    updateSessionDetail({ sessionId, session: { hasShownConfetti: true } });
  }
  async function cookOn() {
    if (isToast) {
      adding.addTime(TOAST_ADJUST_SECOND);
      return;
    }
    // Pause the confetti while the time picker is open. When the confetti ends, this view closes, and the picker would
    // close with it.
    confetti.current?.pause();
    await adding.askForTime(settings);
    confetti.current?.resume();
  }

  function getOverline() {
    if (isWarmthOver) return t('keepWarmComplete');
    if (isKeepWarm) return t('upNextKeepWarm');
    return isJoined ? t('tapToFinish') : '';
  }

  const overline = getOverline();

  function getButtons() {
    if (wasTerminated) return undefined;
    const canKeepWarm = !!getCookingFunctionSettings(settings)?.keep_warm;
    return [
      elapsedTime < SHOW_ADD_TIME_BUTTON_THRESHOLD && !isWarmthOver && cookingMethod && (
        <Button
          key="more"
          variant="quaternary"
          disabled={isBusy}
          actionKey="cookOn"
          onPress={() => void cookOn()}
          style={fillingButton}
        >
          {isToast
            ? t('toastAddTimeButton', { seconds: TOAST_ADJUST_SECOND })
            : t('button', { cookingMethod })}
        </Button>
      ),
      canKeepWarm && !isKeepWarm && !isWarmthOver && (
        <Button
          key="warm"
          variant="secondary"
          disabled={isBusy}
          actionKey="keepWarm"
          onPress={startKeepWarm}
          style={fillingButton}
        >
          {t('secondaryButton')}
        </Button>
      ),
      isWarmthOver && (
        <ProgressButton key="finish" {...{ remainingTime, processTimestamp }} onPress={finish} />
      ),
    ];
  }

  return (
    <FinishedCard
      segments={segments}
      people={people}
      buttons={getButtons()}
      celebration={
        !isWarmthOver &&
        // Remove the confetti when its animation is over. With reduced motion, it is a still picture, which would keep
        // covering the texts.
        !isCelebrated && (
          <Animation
            name="cookComplete"
            animationRef={confetti}
            loop={false}
            resizeMode="cover"
            style={StyleSheet.absoluteFill}
            onAnimationFinish={endCelebration}
          />
        )
      }
    >
      <PressableOpacity disabled={!canFinish} onPress={finish}>
        {overline ? (
          <Typography variant="headline" color="textSecondary" textAlign="center">
            {overline}
          </Typography>
        ) : null}
        <Typography variant="largeTitle" mode="bold" color="textAccent" textAlign="center">
          {t(isWarmthOver ? 'enjoyYourFood' : 'cookComplete')}
        </Typography>
        {summary && !isWarmthOver ? (
          <Typography variant="headline" color="textPrimary" textAlign="center">
            {summary}
          </Typography>
        ) : null}
      </PressableOpacity>
    </FinishedCard>
  );
});
