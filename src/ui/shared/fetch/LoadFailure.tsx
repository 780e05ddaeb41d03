import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { headings } from '@/platform/headings';
import { PageError } from '@/ui/design/controls/PageError';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { Failure } from './useFailure';

interface Props extends Failure {
  /** Says more than that something went wrong. */
  text?: string;
  /** Below what is there already a few words do. */
  hasPicture?: boolean;
}

/** In the place of what couldn't be loaded, with the button that asks for it again. `useFailure` says when it is due. */
export function LoadFailure({ text, hasPicture, isRetrying, onRetry }: Props) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const styles = useStyles();
  const hasPressed = useRef(false);
  // The button had the focus, and goes when what was asked for comes.
  useEffect(
    () => () => {
      if (hasPressed.current) setTimeout(headings.regainFocus);
    },
    [],
  );
  function retry() {
    hasPressed.current = true;
    if (!isRetrying) onRetry();
  }
  return (
    <View>
      <PageError isFailure={true} hasPicture={hasPicture} text={text ?? t('somethingWentWrong')} />
      <View style={styles.button}>
        <DeprecatedButton size="large" variant="outlined" loading={isRetrying} onPress={retry}>
          {t('tryAgain')}
        </DeprecatedButton>
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  button: { alignItems: 'center', paddingHorizontal: spacing.sm, paddingVertical: spacing.m },
}));
