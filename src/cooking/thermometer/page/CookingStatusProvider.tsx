/*
 * Combines probe errors, the connection, notification rules and the latest temperatures into one
 * set of warning flags, and shares it through a context. The same flags decide which help opens
 * when the tag is pressed. A press also feeds back into them, because it dismisses the heat
 * warning. The provider renders with each new reading, but the shared value only changes with a
 * flag, which spares the components that read it.
 */
import { createContext, type ReactNode, useState } from 'react';
import type { ThermometerCookState } from '@/cooking/thermometer/state/useThermometerCookState';
import { useThermometerDrawerConfigs } from '@/devices/alerts/cookErrors/useThermometerDrawerConfigs';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import {
  probeAmbientTempSelector,
  probeInternalTempSelector,
  probeShowAmbientSelector,
} from '@/state/device/probeSelectors';
import { sessionNotificationStatusSelector, sessionNotificationsSelector } from '@/state/process/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useShallowStable } from '@/ui/shared/useShallowStable';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getStatusFlags, type StatusFlags } from './statusFlags';
import { useCookConnectionDrawer } from './useConnectionStatusDrawer';
import { useProbeErrorState } from './useProbeErrorState';
import { useWifiDisconnectionWarning } from './useWifiDisconnectionWarning';

interface CookingStatusValue extends StatusFlags {
  /** Opens help for the tag's warning. */
  handleOnPress: () => void;
}

/**
 * Used by components outside a provider: no warning and a press without effect. A flag that is
 * added to StatusFlags as required needs a default here too.
 */
export const CookingStatusContext = createContext<CookingStatusValue>({
  shouldShowStatus: false,
  isAmbientRise: false,
  isAmbientDrop: false,
  isBelowFreezing: false,
  showInsertionWarning: false,
  showOverheat: false,
  showSensorFail: false,
  showProbeDisconnected: false,
  showHubDisconnected: false,
  showAppDisconnected: false,
  isOutOfTime: false,
  isWithoutCloud: false,
  showNoInternet: false,
  showTimeDrift: false,
  showCloudDisconnected: false,
  handleOnPress: () => undefined,
});

interface Props {
  children: ReactNode;
  cook: ThermometerCookState;
  deviceId?: string;
  sessionId?: string;
  probeAddress?: string;
  /**
   * An open sensor panel and an open graph have the same effect on the flags: either one sets
   * isPanelOpen.
   */
  hasMultiSensorOpen: boolean;
  /** Also true for a finished cook, whose page always shows the graph. */
  hasGraphOpen: boolean;
}

/** Decides which warning the tag on a cook's page shows. */
export function CookingStatusProvider({
  children,
  cook,
  deviceId = '',
  sessionId = '',
  probeAddress = '',
  hasMultiSensorOpen,
  hasGraphOpen,
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeBelowFreeze' });
  const probe = { probeAddress };
  const session = { processId: sessionId };
  const errors = useProbeErrorState({ probeAddress, sessionId });
  // Used in three places: for the explanation, for the flags, and directly in the press handler.
  const wifi = useWifiDisconnectionWarning({ deviceId, sessionId });
  const { explain } = useCookConnectionDrawer({ deviceId, cook, wifi });
  const drawers = useThermometerDrawerConfigs(probeAddress);
  const showAmbient = useAppSelector((state) => !!probeShowAmbientSelector(state, probe));
  // Nothing sets this back to false, so a dismissed heat warning stays away until the provider is
  // mounted again.
  const [isHotDismissed, setHotDismissed] = useState(false);

  // Some of the arguments are hooks, so this call must run on each render and can't be moved into
  // a condition or a memo.
  const flags = getStatusFlags({
    errors,
    cook,
    wifi,
    rules: useAppSelector((state) => sessionNotificationsSelector(state, session)),
    statuses: useAppSelector((state) => sessionNotificationStatusSelector(state, session)),
    internalTemp: useAppSelector((state) => probeInternalTempSelector(state, probe)),
    ambientTemp: useAppSelector((state) => probeAmbientTempSelector(state, probe)),
    isPanelOpen: hasMultiSensorOpen || hasGraphOpen,
    isHot: showAmbient && !isHotDismissed,
  });

  // The handler is part of the shared value, so it must keep its identity between renders. A new
  // function each time would defeat the shallow comparison below and render all readers of the
  // context with each reading.
  const handleOnPress = useStableCallback(() => {
    // Happens before the choice of help and whichever warning the tag shows. With a failed sensor
    // in a hot environment, one press opens the sensor's help and dismisses the heat warning as
    // well. If no branch below applies, this is the only effect.
    if (showAmbient) setHotDismissed(true);
    // The order is the priority, since only the first match opens something: if the probe is
    // disconnected and the cook is out of time, only the help for the probe's signal opens. The
    // tag's text is chosen separately, by getStatusAppearance, so compare the two before changing
    // the order.
    if (flags.showProbeDisconnected) drawers.showProbesSignalDrawer();
    else if (flags.showAppDisconnected || flags.showHubDisconnected) {
      // If both connections are lost, the app's comes first.
      const type = flags.showAppDisconnected ? 'app' : 'hub';
      modalPortal.show('DisconnectedDrawer', { type, deviceId });
    } else if (flags.isOutOfTime || flags.isWithoutCloud) explain();
    else if (flags.showSensorFail) drawers.showSensorFailDrawer();
    else if (flags.showInsertionWarning) drawers.showInsertionWarningDrawer();
    else if (flags.showOverheat) drawers.showOverheatDrawer();
    else if (wifi.hasWifiDisconnectionWarning) explain();
    else if (flags.isBelowFreezing) {
      // Freezing comes last, so its explanation only opens if no other help applies.
      modalPortal.show('InfoDrawer', {
        title: t('title'),
        bodyText: t('description'),
        buttons: [{ children: t('button'), variant: 'transparent', closeOnPress: true }],
      });
    }
  });

  // Only changes if a flag changes, not with every reading.
  const value = useShallowStable({ ...flags, handleOnPress });
  // The children are created by the parent, so a render of the provider alone doesn't render them
  // again. Only the components that read the context follow a new value.
  return <CookingStatusContext value={value}>{children}</CookingStatusContext>;
}
