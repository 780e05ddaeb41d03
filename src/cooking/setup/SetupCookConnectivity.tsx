/*
 * Turns the disconnected status of a cook's hub and probes into a message, of which at most one
 * kind is open at a time. The warnings follow the status directly and open a help drawer when
 * pressed. The Bluetooth notice also has a local step: it starts as a banner, shrinks to a tag
 * after the user follows the Wi-Fi link, and can be closed in either form.
 */
import { useEffect, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Trans } from '@/i18n/Trans';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { modelNumberSelector } from '@/state/device/selectors';
import { Alert, type AlertProps } from '@/ui/design/controls/Alert';
import { Tag } from '@/ui/design/controls/Tag';
import { Typography } from '@/ui/design/theme/Typography';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { DisconnectedStatus, useMultiCookDisconnected } from './useMultiCookDisconnected';

/** Time in ms until the connection screen covers this one. */
const CONNECT_MS = 500;

interface Props {
  deviceId: string;
  probeAddresses: readonly string[];
  /**
   * Collapses the messages but keeps the component mounted, so a Bluetooth notice that the user
   * closed stays closed afterwards.
   */
  shouldHide?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Messages above the set-up of a thermometer's cook. They say why it can't start, or what doesn't work without Wi-Fi.
 */
export function SetupCookConnectivity({ deviceId, probeAddresses, shouldHide = false, style }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'setupCookConnectivity' });
  const getAccessibleName = useAccessibilityNames();
  const { connect } = useSliceActions('Device');
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const { disconnectedStatus } = useMultiCookDisconnected({ deviceId, probeAddresses });
  const [bluetooth, setBluetooth] = useState<'banner' | 'connecting' | 'tag' | 'closed'>('banner');
  // Swaps the banner for the tag after the delay, when the connection screen should hide the
  // change. The cleanup cancels the timer on unmount and also when the user closes the banner in
  // the meantime. Without it, the late `tag` would overwrite `closed` and bring the notice back.
  useEffect(() => {
    if (bluetooth !== 'connecting') return;
    const timer = setTimeout(() => setBluetooth('tag'), CONNECT_MS);
    return () => clearTimeout(timer);
  }, [bluetooth]);

  const count = probeAddresses.length;
  const isShown = (status: DisconnectedStatus) => !shouldHide && disconnectedStatus === status;
  const isBluetoothOnly = isShown(DisconnectedStatus.BluetoothOnly);
  // Nothing leads out of `closed` again, so the notice stays away until the next mount, even if
  // the status leaves `BluetoothOnly` and returns.
  const closeBluetooth = () => setBluetooth('closed');
  // The banner stays open during `connecting`, so the layout doesn't jump right after the tap.
  const connectToWifi = () => {
    connect({ deviceId, modelNumber, isReconnect: true });
    setBluetooth('connecting');
  };
  // The spread makes a new mutable array from the readonly prop, so the drawer doesn't share the
  // caller's list.
  const helpWithProbes = () =>
    modalPortal.show('ProbesSignalDrawer', { probeAddresses: [...probeAddresses] });

  // Each entry ties one status to its texts and its help. The status also serves as the React key,
  // so it must be unique in this list, and it is split off before the other fields are spread into
  // `Alert`.
  const warnings: readonly (Pick<AlertProps, 'title' | 'body' | 'onPress'> & {
    status: DisconnectedStatus;
  })[] = [
    {
      status: DisconnectedStatus.AllProbesDisconnected,
      title: t('probeDisconnected', { count }),
      body: t('allProbesDisconnectedBody', { count }),
      onPress: helpWithProbes,
    },
    {
      status: DisconnectedStatus.SomeProbesDisconnected,
      title: t('probeDisconnected', { count }),
      body: t('probeDisconnectedBody', { count }),
      onPress: helpWithProbes,
    },
    {
      status: DisconnectedStatus.HubDisconnected,
      title: t('hubDisconnectedTitle'),
      body: t('hubDisconnectedBody'),
      onPress: () => modalPortal.show('DisconnectedDrawer', { type: 'hub', deviceId }),
    },
  ];

  // The views stay mounted and just switch `isOpen`, so that a message can collapse instead of
  // vanishing. The banner's condition covers two steps, `banner` and `connecting`.
  return (
    <View>
      <CollapsibleView isOpen={isBluetoothOnly && (bluetooth === 'banner' || bluetooth === 'connecting')}>
        <View style={style}>
          <Alert
            variant="info"
            hasIcon={false}
            title={t('bluetoothOnlyTitle')}
            body={
              <Typography>
                <Trans
                  t={t}
                  i18nKey="bluetoothOnlyBody"
                  components={[<Typography key="wifi" color="textAccent" onPress={connectToWifi} />]}
                />
              </Typography>
            }
            rightIcon={{ name: 'closeX' }}
            rightIconLabel={getAccessibleName('close')}
            onRightIconPress={closeBluetooth}
          />
        </View>
      </CollapsibleView>
      <CollapsibleView isOpen={isBluetoothOnly && bluetooth === 'tag'}>
        <View style={[style, { alignItems: 'center' }]}>
          <Tag
            title={t('bluetoothOnlySmallTitle')}
            color="surfaceSecondaryCard"
            rightIcon={{ name: 'closeX' }}
            rightIconLabel={getAccessibleName('close')}
            onRightIconPress={closeBluetooth}
          />
        </View>
      </CollapsibleView>
      {warnings.map(({ status, ...alert }) => (
        <CollapsibleView key={status} isOpen={isShown(status)}>
          <View style={style}>
            <Alert {...alert} variant="warning" bodyVariant="subheadline" rightIcon={{ name: 'forward' }} />
          </View>
        </CollapsibleView>
      ))}
    </View>
  );
}
