import { getDeviceName } from '@/base/catalogue/appliances';
import { dehydratorCategory } from '@/base/catalogue/cookerProfile';
import { useTranslation } from '@/i18n/useTranslation';

/** What an appliance is called that has no name of its own, also one that this app can't control. */
export function useModelName(modelNumber: string): string {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  if (Object.hasOwn(dehydratorCategory.types, modelNumber)) return t('dehydrator');
  return getDeviceName(modelNumber) || modelNumber;
}
