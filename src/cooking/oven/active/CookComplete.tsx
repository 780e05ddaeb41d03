import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { TOAST_ADJUST_SECOND } from '@/base/catalogue/cookingFunctions';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { StateReason } from '@/base/catalogue/ovenStates';
import { secondsToTimeText } from '@/base/time/durations';
import { formatCavityTemp } from '@/cooking/oven/settings/displayValues';
import { getFunctionSettings } from '@/cooking/oven/settings/functionSettings';
import { keepsWarm } from '@/devices/cooks/commands/ovenChecks';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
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
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { FinishedCard, fillingButton, SHOW_ADD_TIME_BUTTON_THRESHOLD } from './FinishedCard';
import { type CookAnalytics, logCookClick } from './logCookClick';
import { ProgressButton } from './ProgressButton';
import { useAddTime } from './useAddTime';
import { useEndOvenCook } from './useEndOvenCook';
import { useJoinCook } from './useJoinCook';

/** For how long an oven that has taken an order may not have said so in its reports. */
const REPORT_WAIT_MS = 5000;

interface Props {
  deviceId: string;
  /** The oven has begun to keep the food warm. */
  isKeepWarm: boolean;
  /** The method that ran. */
  settings: CookingMethodSettings | undefined;
  /** Seconds in the oven's state, those that the cook took, and those until the oven closes it. */
  elapsedTime?: number;
  displayTime: number;
  remainingTime: number;
  /** When the times were reported, in ms. */
  processTimestamp: number;
  segments: readonly number[];
  analytics?: CookAnalytics;
}

/** A cook in words: "Bake • 15m • 350°F". */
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
  const words = { cookingMethod, temperature: getTemperature() };
  const time = secondsToTimeText(displayTime, { compact: true, hasSpace: false });
  const text =
    cookingMethod === CookingMethod.Toast
      ? t('cookCompleteSubTitle', words)
      : t('cookCompleteSubTitleWithTime', { ...words, time });
  return text.replace(/ • $/, '');
}

/** The end of a cook, which is celebrated, and the end of keeping it warm. */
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
  const { isJoined, mayJoin, isLoadingPeople, joinButton, isJoining } = useJoinCook({ deviceId, sessionId });
  const adding = useAddTime({ deviceId, sessionId, analytics, content: 'complete' });
  const [isReportDue, setReportDue] = useState(false);
  const warming = useJudgedCommands(deviceId, { onDone: () => setReportDue(true) });
  useEffect(() => {
    if (!isReportDue) return;
    const timer = setTimeout(() => setReportDue(false), REPORT_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isReportDue]);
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
  /** Nobody came when it called, and it takes nothing more for this cook. */
  const hasGivenUp = reason === StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK;
  const canFinish = isJoined && (!isKeepWarm || isWarmthOver) && !isEnding;
  // A button that looked as if nobody had pressed it would be pressed again, as the next one comes.
  const isWarming = warming.isBusy || (isReportDue && !isKeepWarm);
  const isBusy = adding.isLoading || isWarming || isEnding;

  function finish() {
    endCook();
    logCookClick(analytics, { component_name: ComponentNames.cook_complete });
  }
  function startKeepWarm() {
    keepWarm({ deviceId, requestId: warming.follow(keepsWarm(sessionId)), sessionId });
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
    // The end of the confetti would take the view away under the picker.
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
    if (isLoadingPeople || !(isJoined || mayJoin)) return undefined;
    if (mayJoin) return <LoadingButton {...joinButton} isLoading={isJoining} style={fillingButton} />;
    if (hasGivenUp) return undefined;
    const canKeepWarm = !!getFunctionSettings(settings)?.keep_warm;
    return [
      elapsedTime < SHOW_ADD_TIME_BUTTON_THRESHOLD && !isWarmthOver && cookingMethod && (
        <Button
          key="more"
          variant="quaternary"
          disabled={isBusy}
          deed="cookOn"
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
          deed="keepWarm"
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
      buttons={getButtons()}
      celebration={
        !isWarmthOver &&
        // The picture for people who want less motion would lie over the texts for good.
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
