import type { ComponentProps } from 'react';
import { ActivityIndicator, Platform } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';

interface Props extends Omit<ComponentProps<typeof ActivityIndicator>, 'aria-label' | 'accessibilityLabel'> {
  /** What is waited for, where "Loading" says too little. */
  label?: string;
}

/** Turns while something is on its way, and says so to screen readers. */
export function Spinner({ label, ...props }: Props) {
  const loading = useTranslation('components', { keyPrefix: 'refreshControlLoader' }).t('loading');
  const name = label ?? loading;
  // The phones' own indicator knows only the older names.
  const spoken =
    Platform.OS === 'web' ? { 'aria-label': name } : { accessible: true, accessibilityLabel: name };
  return <ActivityIndicator {...props} {...spoken} />;
}
