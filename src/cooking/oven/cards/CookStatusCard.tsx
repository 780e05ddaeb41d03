import { memo } from 'react';
import { View } from 'react-native';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { getTimeInSecond } from '@/base/time/timestamps';
import { showErrorDrawer } from '@/devices/alerts/cookErrors/errorDrawerConfig';
import {
  ErrorTypeEnum,
  getCookingErrorType,
  type HubErrorType,
} from '@/devices/alerts/cookErrors/errorTypes';
import { useErrorDrawerConfig } from '@/devices/alerts/cookErrors/useErrorDrawerConfig';
import { clockFormat } from '@/devices/alerts/drawers/CookEndingTimer';
import type { Translate } from '@/i18n/i18n';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { Alert } from '@/ui/design/controls/Alert';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  deviceId: string;
  sessionId: string | undefined;
  operatingWarning: number;
  isConnected: boolean;
  probeAddress: string | undefined;
  probeName: string | undefined;
  probeNumber: number | undefined;
  probeStatus: number | undefined;
  /**
   * Seconds that are left for the user to touch a remotely started oven, as of the cook's latest report. Otherwise the
   * oven ends the cook.
   */
  localAckTimer?: number;
  hasPadding?: boolean;
}

/** Returns the remaining seconds. 0 if the oven isn't waiting for a touch. */
function useCountdown(localAckTimer: number, sessionId: string | undefined): number {
  const reportedAt = useAppSelector(
    (state) => uniqueProcessSelector(state, { processId: sessionId })?.timestamp,
  );
  const now = useActiveClock(localAckTimer > 0) ?? Date.now();
  const report = {
    remainingSecond: localAckTimer,
    currentTimestamp: now,
    stateTimestamp: reportedAt ?? now,
  };
  return Math.max(0, getTimeInSecond(report) ?? 0);
}

type Situation = Pick<Props, 'operatingWarning' | 'isConnected' | 'probeStatus'> & { isCounting: boolean };

/**
 * Returns what blocks the cook. Also checks the probe's status, because a probe may have a problem before the oven
 * warns of it.
 */
function getTrouble({ isCounting, ...cook }: Situation): ErrorTypeEnum | undefined {
  const probeSituation = { ...cook, operatingWarning: OPERATING_WARNING.PROBE_WARNING };
  return (
    getCookingErrorType({ ...cook, showLocalAckRequired: isCounting }) ?? getCookingErrorType(probeSituation)
  );
}

/**
 * Errors without a text on this card. Errors that end a cook or belong to a hub have their own pages, and waiting for a
 * touch has a countdown.
 */
type TroubleElsewhere = HubErrorType | `cookingStopped${string}` | 'tempSensorFailure' | 'localAckRequired';

function getText(
  errorType: ErrorTypeEnum,
  t: Translate<'components', 'cookStatusCard'>,
  { probeName, probeNumber }: Pick<Props, 'probeName' | 'probeNumber'>,
): string | undefined {
  switch (errorType) {
    case ErrorTypeEnum.LostConnection:
      return t('noConnection');
    case ErrorTypeEnum.ProbeDisconnected:
      return probeName ? t('probeDisconnected', { probeName }) : t('common:sessionProbeStatusTitle.1');
    case ErrorTypeEnum.ProbeInsertionError:
      return t('probeInsertionError');
    case ErrorTypeEnum.ProbeSensorFailure:
      return probeNumber ? t('probeSensorFailure', { probeNumber }) : t('common:sessionProbeStatusTitle.2');
    case ErrorTypeEnum.ProbeOverheat:
      return t('common:sessionProbeStatusTitle.3');
    case ErrorTypeEnum.CloseDoor:
      return t('common:operatingWarning.1');
    case ErrorTypeEnum.IdleWarning:
      return t('common:operatingWarning.17');
    default:
      errorType satisfies TroubleElsewhere;
      return undefined;
  }
}

/** Card above an oven's cook that shows what blocks the cook. Pressing the card opens the details. */
export const CookStatusCard = memo(function CookStatusCard({
  deviceId,
  sessionId,
  operatingWarning,
  isConnected,
  probeAddress,
  probeName,
  probeNumber,
  probeStatus,
  localAckTimer = 0,
  hasPadding = false,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'cookStatusCard' });
  const styles = useStyles({ hasPadding });
  const time = useCountdown(localAckTimer, sessionId);
  const isCounting = time > 0 && operatingWarning === OPERATING_WARNING.NONE;
  const errorType = getTrouble({ operatingWarning, isConnected, probeStatus, isCounting });
  const drawer = useErrorDrawerConfig({ errorType, processProps: { sessionId, deviceId, probeAddress } });
  const isWaiting = errorType === ErrorTypeEnum.LocalAckRequired;
  const trouble = errorType && !isWaiting ? getText(errorType, t, { probeName, probeNumber }) : undefined;
  useAnnounceMessage(trouble);
  if (!errorType) return null;

  const body = isWaiting ? (
    <Typography variant="body" color="surfaceDestructiveSecondary">
      <Trans
        t={t}
        i18nKey="localAckRequired"
        values={{ time, ...clockFormat }}
        components={[<Typography key="time" mode="bold" />]}
      />
    </Typography>
  ) : (
    trouble
  );
  // Screen readers announce the problem, but not the countdown, which changes every second.
  const accessibilityProps = trouble && ({ role: 'alert', 'aria-live': 'assertive' } as const);
  return (
    <View {...accessibilityProps} style={styles.frame}>
      <Alert variant="warning" body={body} onPress={drawer && (() => showErrorDrawer(drawer))} />
    </View>
  );
});

const useStyles = makeStyles(({ spacing }, { hasPadding }: { hasPadding: boolean }) => ({
  frame: { zIndex: 1, paddingHorizontal: spacing.sm, paddingBottom: hasPadding ? spacing.sm : 0 },
}));
