import { useRef } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Options {
  /** Group of translations within `screens` that contains the warning. */
  texts: 'presets' | 'timesTempsToafResults';
  /** Whether the user has switched the warning off. */
  isOff: boolean;
  disableWarning: () => void;
}

/** Returns a function that makes a change to a preset. Before the first change, it explains what changes do. */
export function useEditWarning({ texts, isOff, disableWarning }: Options): (edit: () => void) => void {
  const { t } = useTranslation('screens');
  const wasShown = useRef(false);
  return useStableCallback((edit: () => void) => {
    if (isOff || wasShown.current) return edit();
    wasShown.current = true;
    modalPortal.show('InfoDrawer', {
      title: t(`${texts}.editWarningModalTitle`),
      bodyText: t(`${texts}.editWarningModalBody`),
      hasCheck: true,
      onChecked: disableWarning,
      buttons: [
        {
          children: t(`${texts}.editWarningModalButton1`),
          variant: 'primary',
          closeOnPress: true,
          onPress: edit,
        },
        { children: t(`${texts}.editWarningModalButton2`), variant: 'transparent', closeOnPress: true },
      ],
    });
  });
}
