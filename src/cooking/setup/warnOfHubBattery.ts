import { i18n } from '@/i18n/i18n';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Asks whether to start a cook even though the hub's battery may not last. */
export function warnOfHubBattery(
  reason: 'hubLowBattery' | 'hubInsufficientBattery',
  onContinue: () => void,
): void {
  const t = i18n.bind('portal', reason);
  modalPortal.show('InfoDrawer', {
    title: t('title'),
    bodyText: t('description'),
    buttons: [
      {
        children: t('button1'),
        variant: 'destructivePrimary',
        closeOnPress: true,
        onPress: onContinue,
      },
      { children: t('button2'), variant: 'transparent', closeOnPress: true },
    ],
  });
}
