import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { headings } from '@/platform/headings';
import { PageError } from '@/ui/design/controls/PageError';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { RetryState } from './useRetryOnFailure';

interface Props extends RetryState {
  /** Replaces the default text "Something went wrong". */
  text?: string;
  /** Set it to false below existing content, where a short text is enough. */
  hasPicture?: boolean;
}

/**
 * Error message with a retry button, for content that couldn't be loaded. `useRetryOnFailure` returns the properties
 * `isRetrying` and `onRetry`.
 */
export function LoadFailure({ text, hasPicture, isRetrying, onRetry }: Props) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const styles = useStyles();
  const hasPressed = useRef(false);
  // The button disappears when the content arrives. If the user has pressed it, move the focus back to the page.
  useEffect(
    () => () => {
      if (hasPressed.current) setTimeout(headings.restoreFocus);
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
