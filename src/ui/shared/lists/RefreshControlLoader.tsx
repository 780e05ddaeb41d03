import { type ComponentProps, memo } from 'react';
import { RefreshControl } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export type RefreshControlLoaderProps = ComponentProps<typeof RefreshControl>;

/** Pull-to-refresh control for lists. */
export const RefreshControlLoader = memo(function RefreshControlLoader(props: RefreshControlLoaderProps) {
  const { t } = useTranslation('components', { keyPrefix: 'refreshControlLoader' });
  const { primary } = useTheme().colors;
  return (
    <RefreshControl
      title={t('loading')}
      titleColor={primary}
      colors={[primary]}
      tintColor={primary}
      {...props}
    />
  );
});
