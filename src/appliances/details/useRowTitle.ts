/*
 * Picks a row's translated title, which changes while a removal or reset started from that row is
 * running.
 */
import {
  type ApplianceDetailsRow,
  ApplianceDetailsListEnum as Row,
} from '@/devices/sharing/applianceDetails';
import { useTranslation } from '@/i18n/useTranslation';
import type { ApplianceDetailsState } from './useApplianceDetails';

export function useRowTitle({ key }: ApplianceDetailsRow, details: ApplianceDetailsState): string {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetailList' });
  if (key === Row.RemoveFromMyAccount && details.isRemoving) return t('removing');
  if (key === Row.FactoryReset && details.isResetting) return t('resetting');
  // Row keys double as translation keys, so a new row needs a text under its key.
  return key === Row.ShareUsers ? '' : t(key);
}
