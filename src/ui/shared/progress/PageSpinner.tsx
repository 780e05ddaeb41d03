import { ActivityIndicator } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/** Stands where a page will be. */
export function PageSpinner() {
  const { t } = useTranslation('components', { keyPrefix: 'refreshControlLoader' });
  const { surfaceAccent } = useTheme().colors;
  return <ActivityIndicator size="large" color={surfaceAccent} aria-label={t('loading')} style={fill} />;
}

const fill = { flex: 1 } as const;
