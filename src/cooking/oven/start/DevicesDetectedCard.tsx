import { memo } from 'react';
import Animated, { FadeInDown, FadeOutDown } from 'react-native-reanimated';
import { getDeviceImage } from '@/base/catalogue/appliancePictures';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { getMultiProbeImage, getProbeImage } from '@/base/catalogue/probePictures';
import { useTranslation } from '@/i18n/useTranslation';
import { getApplianceName } from '@/state/device/selectors';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ConnectedCard } from '@/ui/shared/cards/ConnectedCard';
import { DetectedCard } from '@/ui/shared/cards/DetectedCard';

interface Props {
  isOpen: boolean;
  /** Whether the card says that a device was linked, instead of offering one. */
  showConnected?: boolean;
  /** Probes or appliances. Appliances have no address. */
  devices?: readonly (ProbeRecord | DeviceRecord)[];
  /** Text that distinguishes the only probe in the list from other probes with the same number. */
  probeDescription?: string;
  onClose: () => void;
  onButtonPress: () => void;
}

const ANIMATION_MS = 350;
const none: readonly ProbeRecord[] = [];

const isAppliance = (device: ProbeRecord | DeviceRecord): device is DeviceRecord =>
  !('address' in device && device.address);

/** Offers probes or appliances that were found nearby. The card covers the bottom of a set-up screen. */
export const DevicesDetectedCard = memo(function DevicesDetectedCard(props: Props) {
  const styles = useStyles();
  if (!props.isOpen) return null;
  return (
    <Animated.View
      entering={FadeInDown.duration(ANIMATION_MS)}
      exiting={FadeOutDown.duration(ANIMATION_MS)}
      style={styles.card}
    >
      <DetectedDevices {...props} />
    </Animated.View>
  );
});

/** The card without its position on the screen, which the parent view determines. */
export function DetectedDevices(props: Omit<Props, 'isOpen'>) {
  const { showConnected = false, devices = none, probeDescription, onClose, onButtonPress } = props;
  const { t } = useTranslation('components', { keyPrefix: 'devicesDetectedCard' });
  const appliance = devices.find(isAppliance);
  const shortCode = getShortCode(appliance?.category_id);
  const kind = appliance ? 'Appliance' : 'Probe';
  if (showConnected) {
    return (
      <ConnectedCard
        title={t('connectedTitle')}
        subtitle={t(`connected${kind}Subtitle`, { shortCode })}
        animation="successCheck"
      />
    );
  }
  const isSingle = devices.length === 1;
  const deviceName = appliance ? getApplianceName(appliance) : devices[0]?.name;
  return (
    <DetectedCard
      image={appliance ? getDeviceImage(appliance.device) : getProbesImage(devices)}
      highlightTitle={true}
      overline={probeDescription}
      title={isSingle ? t('singleTitle', { deviceName }) : t(`multiple${kind}sTitle`, { shortCode })}
      subtitle={
        isSingle ? t(`single${kind}Subtitle`, { shortCode }) : t(`multiple${kind}sSubtitle`, { shortCode })
      }
      buttonText={
        isSingle ? t(`single${kind}Button`, { shortCode }) : t(`multiple${kind}sButton`, { shortCode })
      }
      onCloseIconPress={onClose}
      onButtonPress={onButtonPress}
    />
  );
}

function getProbesImage(probes: readonly ProbeRecord[]) {
  const [probe, ...others] = probes;
  if (!probe || others.length > 0) return getMultiProbeImage(probes);
  const { model_variant: modelVariant, number: probeNumber, appearance } = probe;
  return getProbeImage({ modelVariant, probeNumber, decalType: appearance?.attributes?.decal_type });
}

const useStyles = makeStyles(({ spacing }) => ({
  card: { position: 'absolute', bottom: spacing.sm, left: spacing.sm, right: spacing.sm },
}));
