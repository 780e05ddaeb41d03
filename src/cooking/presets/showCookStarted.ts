import { i18n } from '@/i18n/i18n';
import { toasts } from '@/ui/design/toast/toasts';

/**
 * Shows a message that a cook has started. Needed if the user has left the page from which it was started, and might
 * think that this has cancelled the cook.
 */
export function showCookStarted(): void {
  const text1 = i18n.bind('components', 'thermometerActiveCook')('cookStarted');
  toasts.show({ type: 'custom', text1, props: { icon: 'check' } });
}
