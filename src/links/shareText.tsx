import { i18n } from '@/i18n/i18n';
import { shareSheet } from '@/platform/share';
import type { SharedText } from '@/platform/share/types';
import { Typography } from '@/ui/design/theme/Typography';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Shows a text that the browser refused to share and to copy. The user can select the text or press a button to try
 * again, because browsers allow more right after a press.
 */
function showSelectableText(text: SharedText): void {
  modalPortal.show('InfoDrawer', {
    title: i18n.t('screens:basket.errorModalTitle'),
    bodyComponent: (
      <Typography selectable={true} variant="headline" color="surfaceSecondary" textAlign="center">
        {text.message}
      </Typography>
    ),
    buttons: [
      {
        children: i18n.t('error.tryAgain'),
        variant: 'primary',
        closeOnPress: true,
        onPress: () => void shareText(text),
      },
    ],
  });
}

/** Opens the share sheet. If the browser has none, the text is copied, and a message tells the user. */
export async function shareText(text: SharedText): Promise<void> {
  const outcome = await shareSheet.shareText(text);
  if (outcome === 'copied') toasts.show({ type: 'custom', text1: i18n.t('screens:basket.linkCopied') });
  if (outcome === 'refused') showSelectableText(text);
}
