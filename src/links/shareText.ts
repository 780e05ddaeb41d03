import { i18n } from '@/i18n/i18n';
import { shareSheet } from '@/platform/share';
import type { SharedText } from '@/platform/share/types';
import { toasts } from '@/ui/design/toast/toasts';

/** Offers the ways to pass a text on. Where there are none it is copied, which nobody would see. */
export async function shareText(text: SharedText): Promise<void> {
  if ((await shareSheet.shareText(text)) !== 'copied') return;
  toasts.show({ type: 'custom', text1: i18n.t('screens:basket.linkCopied') });
}
