import { useRef } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStable } from '@/ui/shared/useStable';

interface Options {
  /** Where its texts are, among those of the screens. */
  texts: 'presets' | 'timesTempsToafResults';
  /** The person wants no more of it. */
  isOff: boolean;
  turnOff: () => void;
}

/** Says once in a visit what a change does to a preset, and then goes on with the change. */
export function useEditWarning({ texts, isOff, turnOff }: Options): (edit: () => void) => void {
  const { t } = useTranslation('screens');
  const wasShown = useRef(false);
  return useStable((edit: () => void) => {
    if (isOff || wasShown.current) return edit();
    wasShown.current = true;
    modalPortal.show('InfoDrawer', {
      title: t(`${texts}.editWarningModalTitle`),
      bodyText: t(`${texts}.editWarningModalBody`),
      hasCheck: true,
      onChecked: turnOff,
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
