import type { ComponentProps } from 'react';
import { ActivityIndicator, Platform } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';

interface Props extends Omit<ComponentProps<typeof ActivityIndicator>, 'aria-label' | 'accessibilityLabel'> {
  /** Accessibility name. By default "Loading". */
  label?: string;
}

/** A loading indicator that screen readers can announce. */
export function Spinner({ label, ...props }: Props) {
  const loading = useTranslation('components', { keyPrefix: 'refreshControlLoader' }).t('loading');
  const name = label ?? loading;
  // Phones need other properties, because their indicator doesn't support `aria-label`.
  const accessibilityProps =
    Platform.OS === 'web' ? { 'aria-label': name } : { accessible: true, accessibilityLabel: name };
  return <ActivityIndicator {...props} {...accessibilityProps} />;
}
