/*
 * Draws one appliance as a selectable card whose text, color and opacity follow its connection
 * status. The status is first reduced to one that has a subtitle, and that reduced status also
 * feeds the check for a cook that waits to start. The card keeps no state: the parent passes in
 * the selection and handles the press.
 */
import { memo } from 'react';
import { getDeviceImage } from '@/base/catalogue/appliancePictures';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { StatusEnum } from '@/state/device/connectivity';
import { deviceDeviceSelector, deviceNameSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { isWaitingToCook } from '@/state/process/cookOwner';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';

/**
 * Pairs of text key and color. `InUseDisconnected` has no entry, so it must be mapped to
 * `Disconnected` before the lookup. A key with a `components:` prefix is read from that namespace
 * instead of `portal`.
 */
const subtitles = {
  [StatusEnum.Available]: ['readyToCook', 'textAccent'],
  [StatusEnum.InUse]: ['cooking', 'textSecondary'],
  [StatusEnum.Updating]: ['components:applianceCard.firmwareUpdating', 'textSecondary'],
  [StatusEnum.Disconnected]: ['unavailable', 'textSecondary'],
} as const;

interface DeviceCardProps {
  deviceId: string;
  isSelected: boolean;
  /**
   * Affects only the opacity. `onPress` is passed on in either case, so the parent decides what a
   * press on a disconnected appliance does.
   */
  allowSelectingDisconnected: boolean;
  onPress: () => void;
}

/** Card of an appliance that can be selected for a cook, with its status. */
export const DeviceCard = memo(function DeviceCard(props: DeviceCardProps) {
  const { deviceId, isSelected, allowSelectingDisconnected, onPress } = props;
  const { t } = useTranslation('portal', { keyPrefix: 'selectDeviceDrawer' });
  const device = useAppSelector((state) => deviceDeviceSelector(state, { deviceId }));
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const status = useConnectivity(device?.model_number ?? '', ({ getDeviceStatus }) =>
    getDeviceStatus({ deviceId }),
  );
  // Show "disconnected" even if the appliance may still be cooking.
  const isDisconnected = status === StatusEnum.Disconnected || status === StatusEnum.InUseDisconnected;
  // For example, `InUseDisconnected` becomes `Disconnected` here and shows `unavailable`. The
  // opacity below still uses the original `status`, so such a card stays dimmed even if
  // disconnected appliances may be selected.
  const known = isDisconnected ? StatusEnum.Disconnected : status;
  // A status without an entry gives an empty array, so the card has no subtitle instead of
  // failing.
  const [subtitle, subtitleColor] = subtitles[known as keyof typeof subtitles] ?? [];
  // If true, this replaces only the subtitle's text. The color still comes from the table.
  const isIdle = useAppSelector((state) => isWaitingToCook(state, { deviceId, status: known }));
  return (
    <SelectionCard
      variant={isSelected ? 'highlighted' : 'regular'}
      image={getDeviceImage(device)}
      title={name}
      subtitle={isIdle ? t('components:applianceCard.inUse') : subtitle && t(subtitle)}
      subtitleColor={subtitleColor}
      rightText={isSelected ? t('selected') : t('select')}
      lowOpacity={isDisconnected && !(allowSelectingDisconnected && status === StatusEnum.Disconnected)}
      onPress={onPress}
    />
  );
});
