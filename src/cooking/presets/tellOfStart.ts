import { i18n } from '@/i18n/i18n';
import { toasts } from '@/ui/design/toast/toasts';

/** Says that a cook has started, to somebody who has gone back meanwhile and could take that for calling it off. */
export function tellOfStart(): void {
  const text1 = i18n.bind('components', 'thermometerActiveCook')('cookStarted');
  toasts.show({ type: 'custom', text1, props: { icon: 'check' } });
}
