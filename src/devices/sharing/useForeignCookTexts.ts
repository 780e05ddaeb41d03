import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoryIdSelector, distinctNameSelector } from '@/state/device/selectors';

/** Returns texts which say that the cook on an appliance can't be ended by this user. */
export function useForeignCookTexts(deviceId: string) {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const shortCode = getShortCode(useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId })));
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  return {
    name,
    title: t('notAvailable', { shortCode }),
    text: t('notAvailableDescription', { shortCode }),
    warning: shortCode === 'ST' ? t('warning') : undefined,
  };
}
