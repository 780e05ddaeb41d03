import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { StatusEnum } from '@/state/device/connectivity';
import type { PictureSource } from '@/ui/design/controls/AnimatedImage';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';

const subtitles = {
  [StatusEnum.Available]: ['readyToCook', 'textAccent'],
  [StatusEnum.InUse]: ['cooking', 'textSecondary'],
  [StatusEnum.Disconnected]: ['unavailable', 'textSecondary'],
} as const;

export interface DeviceCardProps {
  name: string;
  image: PictureSource | undefined;
  isSelected: boolean;
  status: StatusEnum;
  /** An appliance that can't be reached may be chosen all the same. */
  allowSelectingDisconnected: boolean;
  onPress: () => void;
}

/** An appliance that a cook may be given to, and how it stands. */
export const DeviceCard = memo(function DeviceCard(props: DeviceCardProps) {
  const { name, image, isSelected, status, allowSelectingDisconnected, onPress } = props;
  const { t } = useTranslation('portal', { keyPrefix: 'selectDeviceDrawer' });
  // Whoever can't be reached may cook on; that it can't be reached is what counts.
  const isAway = status === StatusEnum.Disconnected || status === StatusEnum.InUseDisconnected;
  const known = isAway ? StatusEnum.Disconnected : status;
  const [subtitle, subtitleColor] = subtitles[known as keyof typeof subtitles] ?? [];
  return (
    <SelectionCard
      variant={isSelected ? 'highlighted' : 'regular'}
      image={image}
      title={name}
      subtitle={subtitle && t(subtitle)}
      subtitleColor={subtitleColor}
      rightText={isSelected ? t('selected') : t('select')}
      lowOpacity={isAway && !(allowSelectingDisconnected && status === StatusEnum.Disconnected)}
      onPress={onPress}
    />
  );
});
