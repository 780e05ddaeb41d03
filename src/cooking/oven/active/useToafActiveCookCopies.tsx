import { type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import { ApplianceSessionState, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { CookEndingTimer } from '@/devices/alerts/drawers/CookEndingTimer';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { useCookSteps } from '../steps/useCookSteps';
import {
  getActiveCookSubtitle,
  getActiveCookTitle,
  getCookAndMethodNames,
  getOvenTempLabel,
} from './cookTexts';
import { useSkipPreheat } from './useSkipPreheat';
import { type OvenCookIds, useToafActiveCook } from './useToafActiveCook';

/** How long a check mark shows that the oven has become hot, in ms. */
const JUST_HOT_MS = 5000;

/** True for a moment after the oven has begun to show its target temperature. */
function useJustHot(isTargetShown: boolean) {
  const [wasShown, setWasShown] = useState(isTargetShown);
  const [isJustHot, setJustHot] = useState(false);
  if (isTargetShown !== wasShown) {
    setWasShown(isTargetShown);
    setJustHot(isTargetShown);
  }
  useEffect(() => {
    if (!isJustHot) return;
    const timer = setTimeout(setJustHot, JUST_HOT_MS, false);
    return () => clearTimeout(timer);
  }, [isJustHot]);
  return isJustHot;
}

const endingProbes: readonly (number | undefined)[] = [
  SessionProbeStatus.LOST_COMM,
  SessionProbeStatus.OVERHEAT,
];

/** Returns the texts of the card for the cook in an oven. */
export function useToafActiveCookCopies({ deviceId, processId }: OvenCookIds) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenActiveCook' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const cook = useToafActiveCook({ deviceId, processId });
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const { settings, show_target_cavity_temp, probe_status, temp_based } = process?.cookingSessions?.[0] ?? {};
  const probeAddress = settings?.probe?.probe_address;
  const internalTemp = useAppSelector((state) => probeInternalTempSelector(state, { probeAddress }));
  const { remainingToCopy } = useCookSteps({ deviceId });
  const { isJoinedCook } = useDeviceSharing({ deviceId, sessionId: processId });
  const isJustHot = useJustHot(!!(show_target_cavity_temp ?? true));
  const skipping = useSkipPreheat({ deviceId, processId });

  const cookData = { cook, process, internalTemp, tempUnit, remainingToCopy };
  const processTimestamp = process?.timestamp ?? 0;
  const subtitle = getActiveCookSubtitle(cookData, t);
  const subtitleColor: ColorName | undefined = cook.hasError ? 'textPrimary' : undefined;

  // Users who only watch can't skip preheating.
  const canSkipPreheat =
    process?.applianceSession?.state === ApplianceSessionState.PREHEAT &&
    isJoinedCook({ sessionId: processId });
  const isOff = cook.isDisabled || skipping.isLoading;

  function getSubtitleView(): ReactNode {
    if (typeof subtitle !== 'string') {
      return <CookEndingTimer {...subtitle} processTimestamp={processTimestamp} />;
    }
    const isNotice = cook.hasError || cook.isPaused || cook.isLocalAckWarning;
    if (!isNotice || !subtitle) return subtitle;
    // Return a view: the card would cut a plain text after one line, and users must read all of this one.
    return (
      <Typography variant="headline" color={subtitleColor ?? 'textSecondary'} textAlign="center">
        {subtitle}
      </Typography>
    );
  }
  function getOverline(): ReactNode {
    if (cook.isPaused && endingProbes.includes(probe_status)) {
      return <CookEndingTimer remainingTime={cook.stateRemainingTime} processTimestamp={processTimestamp} />;
    }
    // Show the probe's temperature above the title, unless it already is the title.
    const isBeside = cook.isProbeActive && !temp_based && !cook.isActiveStep;
    return isBeside && internalTemp ? <ProbeTemperature internalTemp={internalTemp} /> : undefined;
  }

  return {
    /** If empty, the card shows the remaining time as the title. */
    title: getActiveCookTitle(cookData, t),
    /** If empty, the card shows the remaining time below the title. */
    subtitle: { value: getSubtitleView(), color: subtitleColor },
    leftCopy: getCookAndMethodNames(cookData, t),
    rightComponent: {
      ...getOvenTempLabel({ ...cookData, canSkipPreheat, isJustHot }, t),
      disabled: cook.isDisabled,
      loading: skipping.isLoading,
      color: (isOff ? 'textDisabled' : 'textDestructiveSecondary') satisfies ColorName as ColorName,
      hasArrow: canSkipPreheat,
      onPress: canSkipPreheat ? skipping.ask : undefined,
    },
    overline: getOverline(),
  };
}

/** Temperature of the probe in the food, with an animation that marks it as live. */
function ProbeTemperature({ internalTemp }: { internalTemp: number }) {
  const styles = useStyles();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  return (
    <View style={styles.probe}>
      <Animation name="liveProbe" style={styles.sign} />
      <Typography variant="subheadline" color="textPrimary">
        {formatTemperature({ temp: internalTemp, tempUnit })}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  probe: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.xs },
  sign: { width: 16, height: 16 },
}));
