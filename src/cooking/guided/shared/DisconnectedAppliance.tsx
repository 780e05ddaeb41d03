import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';

const SIZE = 96;

/** Icon that replaces the time of a recipe's appliance while the appliance is disconnected. */
export const DisconnectedIcon = () => <Icon name="wifiOff" size={SIZE} color="textDestructionPrimary" />;

export function useDisconnectedTexts(deviceId: string) {
  const { t } = useTranslation('common', { keyPrefix: 'lostCook' });
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId })) || t('appliance');
  return { title: t('title'), description: t('description', { deviceName }) };
}

/**
 * Says that a recipe's appliance is disconnected, with an icon, a title and a description. For pages that have no other
 * text about it.
 */
export function DisconnectedAppliance({ deviceId }: { deviceId: string }) {
  const { title, description } = useDisconnectedTexts(deviceId);
  return (
    <>
      <DisconnectedIcon />
      <Typography variant="title3" mode="bold" color="textDestructionPrimary" textAlign="center">
        {title}
      </Typography>
      <Typography variant="body" color="textPrimary" textAlign="center">
        {description}
      </Typography>
    </>
  );
}
