import { i18n } from '@/i18n/i18n';
import { toasts } from '@/ui/design/toast/toasts';

/** Says that some of several cooks haven't started, to somebody who no longer looks at them. */
export function tellOfFailures(count: number): void {
  const t = i18n.bind('screens', 'presets');
  toasts.show({
    type: 'custom',
    text1: t('failedToStartTitle', { count }),
    text2: t('failedToStartBody'),
    props: { type: 'error', icon: 'caution' },
  });
}
