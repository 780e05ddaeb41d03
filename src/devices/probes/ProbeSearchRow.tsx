import { useTranslation } from '@/i18n/useTranslation';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/** Row of the list of probes to rename. Shown while no such probe is in the hub. */
export function ProbeSearchRow() {
  const { t } = useTranslation('portal', { keyPrefix: 'renameProbe' });
  const { primary } = useTheme().colors;
  return (
    <DeprecatedListItem
      description={t('searching')}
      actionElement={<Spinner size="small" color={primary} />}
    />
  );
}
