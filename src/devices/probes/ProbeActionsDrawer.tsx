/*
 * Shows one of three views for a probe in a single drawer: a list of actions, the probe's details
 * or its signal. The view lives in local state, so the header stays the same while the content
 * changes. Renaming and removing happen in separate dialogs, which close this drawer once they
 * succeed. Entering the signal view, refreshing, opening the help and contacting support are
 * logged with the state of the connection.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { LayoutAnimation } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { logClick } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { deviceRoleSelector, isBtConnectedSelector, isWifiConnectedSelector } from '@/state/device/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { animateNextLayout } from '@/ui/design/controls/motion';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ProbeInformationView } from './ProbeInformationView';
import { SelectProbeActionView } from './SelectProbeActionView';
import { StrengthSignal } from './StrengthSignal';
import { useProbeConnection } from './useProbeConnection';
import { useProbeRefresh } from './useProbeRefresh';

type Props = DialogProps['ProbeActionsDrawer'];
type View = NonNullable<Props['initialView']>;

/** Drawer with what the user can do with a hub's probe: check its signal, see its details, rename and remove it. */
export function ProbeActionsDrawer({
  deviceId,
  probeAddress,
  initialView = 'SelectProbeAction',
  isTroubleShootOpen = false,
  isFromGlobalError = false,
  onLeave,
}: Props) {
  const hub = { deviceId };
  const { t } = useTranslation('portal', { keyPrefix: 'probeActionsDrawer' });
  const hide = useDialogHide();
  const { isAvailableHours, handleContactSupport } = useContactUs();
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress }));
  const { probeIcon } = useProbeAssets(probeAddress);
  const role = useAppSelector((state) => deviceRoleSelector(state, hub));
  const { isConnected, isCharging } = useProbeConnection(deviceId, probeAddress);

  // The props set the view and the open help just once, when the drawer mounts. Later changes of
  // these props don't move the user to another view.
  const [view, setView] = useState(initialView);
  const [isHelpOpen, setHelpOpen] = useState(isTroubleShootOpen);
  const { isRefreshing, refresh } = useProbeRefresh(deviceId);

  // Reads the Bluetooth and Wi-Fi state from the store at the time of the event, so the drawer
  // needn't render again when they change. An unknown state is logged as 0.
  function log(component_name: string) {
    const state = getStore().getState();
    logClick(screenLocationSelector(state), {
      component_name,
      feature_code: 'probe_connectivity',
      extra_attributes: {
        is_bt_connected: isBtConnectedSelector(state, hub) ?? 0,
        is_wifi_connected: isWifiConnectedSelector(state, hub) ?? 0,
        is_probe_connected: isConnected,
        from_global_error: isFromGlobalError,
        probe_rssi: probe?.rssi,
      },
    });
  }
  // An effect event sees the values of the latest render without being a dependency. The view is
  // therefore logged when the user enters it, and not again when the signal or the connection
  // changes.
  const logView = useEffectEvent(() => log('probe_connectivity'));
  const isAboutSignal = view === 'ProbeConnectivity';
  useEffect(() => {
    if (isAboutSignal) logView();
  }, [isAboutSignal]);

  // The animation has to be requested before the state changes, because it applies to the next
  // layout.
  function open(next: View) {
    animateNextLayout(LayoutAnimation.Presets.linear);
    setView(next);
  }
  function contact() {
    log('probe_connectivity_contact_us');
    // If support can't be called now, a page for writing to support opens. Close this drawer and the dialog behind it,
    // because they would cover that page.
    if (!isAvailableHours) {
      onLeave?.();
      hide();
    }
    handleContactSupport();
  }

  const frame = {
    title: probe?.name,
    headerVariant: 'header2',
    avatarIcon: probeIcon.name,
    // Gives the number in the icon the colour of the page.
    avatarBackgroundColor: 'bgMain',
  } as const;
  // The handler is added where the button is used: it hides the drawer if there is no probe, but
  // leads from the details back to the list.
  const closing = { text: t('close'), variant: 'text', color: 'text' } as const;
  // The store may have no record for the address. Just the close button remains then, and the
  // views below can rely on a probe.
  if (!probe) return <PortalDrawer {...frame} buttons={[{ ...closing, onPress: hide }]} />;
  if (view === 'ProbeInformation') {
    return (
      <PortalDrawer
        {...frame}
        size="large"
        subtitle={t('probeInformation')}
        buttons={[{ ...closing, onPress: () => open('SelectProbeAction') }]}
      >
        <ProbeInformationView probe={probe} />
      </PortalDrawer>
    );
  }
  if (isAboutSignal) {
    return (
      <PortalDrawer
        {...frame}
        size={isHelpOpen ? 'large' : 'small'}
        overflowSize="large"
        buttons={[
          {
            text: t(isRefreshing ? 'refreshing' : 'refresh'),
            variant: 'text',
            color: 'text',
            loading: isRefreshing,
            disabled: isRefreshing || !isConnected || isCharging,
            // The log entry contains the signal strength from before the refresh, because it uses
            // the probe of the current render.
            onPress: () => {
              refresh();
              log('probe_connectivity_refresh_probe');
            },
          },
        ]}
      >
        <StrengthSignal
          isConnected={isConnected}
          isCharging={isCharging}
          rssi={probe.rssi}
          loading={isRefreshing}
          isOpen={isHelpOpen}
          onCollapsedChange={(isOpen) => {
            // The drawer keeps this state itself because its size depends on it: 'large' with the
            // help open, otherwise 'small'. Closing the help isn't logged.
            setHelpOpen(isOpen);
            if (isOpen) log('probe_connectivity_troubleshoot');
          }}
          handleContactUs={contact}
        />
      </PortalDrawer>
    );
  }
  return (
    <PortalDrawer {...frame} size="small" overflowSize="large">
      <SelectProbeActionView
        role={role}
        onPressProbeConnectivity={() => {
          open('ProbeConnectivity');
          // Takes a new reading when the user comes from the list. Without a connection the view
          // opens with no refresh, and its refresh button is disabled, too.
          if (isConnected) refresh();
        }}
        onPressProbeInfo={() => open('ProbeInformation')}
        onPressRenameProbe={() =>
          modalPortal.show('RenameProbeModal', { deviceId, probe, onRenameSuccess: hide })
        }
        onPressRemoveProbe={() =>
          modalPortal.show('RemoveProbeModal', { deviceId, probe, onRemoveSuccess: hide })
        }
      />
    </PortalDrawer>
  );
}
