import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export const DefaultLoader = memo(function DefaultLoader() {
  const { t } = useTranslation('components');
  const styles = useStyles();
  return (
    <View role="progressbar" aria-label={t('refreshControlLoader.loading')} style={styles.page}>
      <Animation name="loading" style={styles.animation} />
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  page: { width: '100%', height: '100%', alignItems: 'center', justifyContent: 'center' },
  animation: { width: spacing.xl, height: spacing.xl },
}));
