import { getDeviceName } from '@/base/catalogue/appliances';
import { dehydratorCategory } from '@/base/catalogue/cookerProfile';
import { useTranslation } from '@/i18n/useTranslation';

/**
 * Returns the name of an appliance's model, for appliances without a name of their own. Includes models that this app
 * can't control.
 */
export function useModelName(modelNumber: string): string {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  if (Object.hasOwn(dehydratorCategory.types, modelNumber)) return t('dehydrator');
  return getDeviceName(modelNumber) || modelNumber;
}
