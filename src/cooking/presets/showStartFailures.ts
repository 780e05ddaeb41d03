import { i18n } from '@/i18n/i18n';
import { toasts } from '@/ui/design/toast/toasts';

/**
 * Shows a message that some cooks haven't started. Needed if the user has left the page from which they were started.
 */
export function showStartFailures(count: number): void {
  const t = i18n.bind('screens', 'presets');
  toasts.show({
    type: 'custom',
    text1: t('failedToStartTitle', { count }),
    text2: t('failedToStartBody'),
    props: { type: 'error', icon: 'caution' },
  });
}
