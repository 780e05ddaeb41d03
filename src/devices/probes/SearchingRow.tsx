import { useTranslation } from '@/i18n/useTranslation';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/** No probe that can be renamed sits in the hub yet. */
export function SearchingRow() {
  const { t } = useTranslation('portal', { keyPrefix: 'renameProbe' });
  const { primary } = useTheme().colors;
  return (
    <DeprecatedListItem
      description={t('searching')}
      actionElement={<Spinner size="small" color={primary} />}
    />
  );
}
