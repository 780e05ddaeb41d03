import { i18n } from '@/i18n/i18n';
import { shareSheet } from '@/platform/share';
import type { SharedText } from '@/platform/share/types';
import { Typography } from '@/ui/design/theme/Typography';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** There to be copied by hand, and to be tried again: a browser allows more right after a press. */
function handOver(text: SharedText): void {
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

/** Offers the ways to pass a text on. Where there are none it is copied, which nobody would see. */
export async function shareText(text: SharedText): Promise<void> {
  const outcome = await shareSheet.shareText(text);
  if (outcome === 'copied') toasts.show({ type: 'custom', text1: i18n.t('screens:basket.linkCopied') });
  if (outcome === 'refused') handOver(text);
}
