import { memo } from 'react';
import { SessionCookingState, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { isReachableSelector } from '@/state/device/reachability';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useFillingButton } from '@/ui/shared/progress/useFillingButton';
import { CookEndingTimer } from './CookEndingTimer';
import { useOvenCook } from './useOvenCook';
import { WarningDrawer } from './WarningDrawer';

/** How long the good news stays. */
const FAREWELL_MS = 3000;

/** The oven doesn't hear the probe of its cook, or hears it again. */
export const ProbeDisconnectedDrawer = memo(function ProbeDisconnectedDrawer({
  sessionId,
  deviceId = '',
  probeAddress,
}: DialogProps['ProbeDisconnectedDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.probeDisconnected' });
  const { endCook } = useSliceActions('Process');
  const { session, timestamp, subtitle } = useOvenCook(sessionId);
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const mayEnd = useMayEndCook({ deviceId, sessionId });
  const probeNumber = useAppSelector((state) => probeNumberSelector(state, { probeAddress }));

  if (session.probe_status === SessionProbeStatus.OK) return <Reconnected {...{ probeNumber, subtitle }} />;
  const title = {
    title: t('title', { probeNumber }),
    subtitle,
    titleColor: 'textDestructiveSecondary',
  } as const;
  const gotIt = { children: t('button'), variant: 'transparent', closeOnPress: true } as const;
  if (session.state === SessionCookingState.PAUSE || session.state === SessionCookingState.TERMINATED) {
    return (
      <WarningDrawer
        {...title}
        buttons={[
          mayEnd
            ? {
                children: t('endCookButton'),
                variant: 'destructivePrimary',
                disabled: !isConnected,
                closeOnPress: true,
                onPress: () => endCook({ deviceId, sessionId }),
              }
            : gotIt,
        ]}
      >
        <Typography variant="headline" color="surfaceSecondary" textAlign="center">
          {t('pausedBody')}
        </Typography>
        <CookEndingTimer
          remainingTime={session.state_remaining_time ?? 0}
          processTimestamp={timestamp}
          origin="probeDisconnected"
        />
      </WarningDrawer>
    );
  }
  return (
    <WarningDrawer {...title} buttons={[gotIt]}>
      <Typography variant="headline" color="surfaceSecondary" textAlign="center">
        {t('body')}
      </Typography>
      <Typography variant="headline" color="textSecondary" textAlign="center">
        {t('subBody')}
      </Typography>
    </WarningDrawer>
  );
});

interface GoodNews {
  probeNumber: number | undefined;
  subtitle: string | undefined;
}

/** Closes by itself, which the filling button announces. */
function Reconnected({ probeNumber, subtitle }: GoodNews) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.probeDisconnected' });
  const hide = useDialogHide();
  const loadingPercentage = useFillingButton({ durationMs: FAREWELL_MS, onFull: hide });
  return (
    <WarningDrawer
      heroIcon="checkOnCircle"
      heroIconColor="primary"
      title={t('connectedTitle', { probeNumber })}
      subtitle={subtitle}
      buttons={[{ children: t('close'), variant: 'secondary', closeOnPress: true, loadingPercentage }]}
    >
      <Typography variant="headline" color="surfaceSecondary" textAlign="center">
        {t('connectedBody')}
      </Typography>
    </WarningDrawer>
  );
}
