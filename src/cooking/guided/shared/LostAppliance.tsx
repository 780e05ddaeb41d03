/*
 * Supplies the icon and the wording for a recipe's appliance that can't be reached. The texts come
 * from a hook that looks up the device's name in the store, so a caller can use the words alone,
 * the icon alone, or the component that joins both.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';

const SIZE = 96;

/** Stands in for the time of a recipe's appliance that nobody hears. */
export const LostIcon = () => <Icon name="wifiOff" size={SIZE} color="textDestructionPrimary" />;

export function useLostTexts(deviceId: string) {
  const { t } = useTranslation('common', { keyPrefix: 'lostCook' });
  // `||` rather than `??` makes an empty name fall back to the translated general word too, so the
  // description never has a gap.
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId })) || t('appliance');
  return { title: t('title'), description: t('description', { deviceName }) };
}

/** The same with its words, where nothing else says them. */
export function LostAppliance({ deviceId }: { deviceId: string }) {
  const { title, description } = useLostTexts(deviceId);
  return (
    <>
      <LostIcon />
      <Typography variant="title3" mode="bold" color="textDestructionPrimary" textAlign="center">
        {title}
      </Typography>
      <Typography variant="body" color="textPrimary" textAlign="center">
        {description}
      </Typography>
    </>
  );
}
