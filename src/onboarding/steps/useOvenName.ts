import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { deviceSelector } from '@/state/device/selectors';

/** Returns the name of an oven, or the product's name if it has none. */
export function useOvenName(deviceId: string): string {
  const { t } = useTranslation('common');
  const name = useAppSelector(
    (state) =>
      btUniqueDeviceSelector(state)[deviceId]?.device?.device_name ||
      deviceSelector(state, { deviceId })?.device?.device_name,
  );
  return name || t('deviceCategoryName.SO');
}
