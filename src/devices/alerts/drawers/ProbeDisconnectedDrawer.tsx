/*
 * Chooses between three contents for a cook whose probe was lost: the probe is back, the cook is
 * paused or terminated, or the cook goes on without it. The choice is made anew on each render
 * from the session that useOvenCook returns, so an open drawer changes with the oven's reports.
 * The paused content has a countdown and can end the cook, whereas the others just inform. When
 * the probe is back, a separate component takes over and closes the drawer after a delay.
 */
import { memo } from 'react';
import { SessionCookingState, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { isReachableSelector } from '@/state/device/reachability';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useAutoPress } from '@/ui/shared/progress/useAutoPress';
import { CookEndingTimer } from './CookEndingTimer';
import { useOvenCook } from './useOvenCook';
import { WarningDrawer } from './WarningDrawer';

/** How long the drawer stays open after the probe is connected again, in ms. */
const RECONNECTED_MS = 3000;

/** Says that the oven has lost the probe of its cook, or that the probe is connected again. */
export const ProbeDisconnectedDrawer = memo(function ProbeDisconnectedDrawer({
  sessionId,
  deviceId = '',
  probeAddress,
}: DialogProps['ProbeDisconnectedDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.probeDisconnected' });
  const { endCook } = useSliceActions('Process');
  const { session, timestamp, subtitle } = useOvenCook(sessionId);
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const mayEnd = useCanEndCook({ deviceId, sessionId });
  const probeNumber = useAppSelector((state) => probeNumberSelector(state, { probeAddress }));

  // This check comes first, so a probe that works again wins over a cook that is still paused. It
  // must stay below the hooks, because React needs the same hooks to run on each render. As a
  // component of its own, Reconnected starts its timer when the probe is back, and starts afresh
  // if the probe is lost and found again.
  if (session.probe_status === SessionProbeStatus.OK) return <Reconnected {...{ probeNumber, subtitle }} />;
  // The const assertion keeps the colour a literal type. As a plain string it wouldn't fit the
  // drawer's typed props when spread.
  const title = {
    title: t('title', { probeNumber }),
    subtitle,
    titleColor: 'textDestructiveSecondary',
  } as const;
  const gotIt = { children: t('button'), variant: 'transparent', closeOnPress: true } as const;
  // useOvenCook closes the drawer when the state is TERMINATED. Including that state here keeps
  // the paused content in place while the drawer closes, instead of switching to the other text at
  // the last moment.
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
  // The cook is neither paused nor terminated here, so there is no countdown and no offer to end
  // it.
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

interface ReconnectedProps {
  /**
   * Undefined if the selector finds no number for the probe's address.
   */
  probeNumber: number | undefined;
  subtitle: string | undefined;
}

/**
 * Says that the probe is connected again. The drawer then closes automatically. Until it does, its button fills up like
 * a progress bar.
 */
function Reconnected({ probeNumber, subtitle }: ReconnectedProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.probeDisconnected' });
  const hide = useDialogHide();
  // The timer and the button lead to the same end: a press before the 3000 ms are over closes the
  // drawer at once through closeOnPress.
  const loadingPercentage = useAutoPress({ durationMs: RECONNECTED_MS, onFull: hide });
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
