import { memo, useMemo } from 'react';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { ModalButtonRecord } from '@/ui/design/legacy/ModalButton';
import { ModalComponent, type ModalComponentProps } from '@/ui/design/legacy/ModalComponent';

export interface DeprecatedInfoModalProps extends Omit<ModalComponentProps, 'buttons'> {
  /** `closeOnPress` closes the dialog before `onPress` runs. */
  buttons?: readonly (ModalButtonRecord & { closeOnPress?: boolean })[];
}

/** Older centred dialog for messages and questions of all kinds. Use `InfoDrawer` in new code. */
export const DeprecatedInfoModal = memo(function DeprecatedInfoModal({
  buttons,
  ...rest
}: DeprecatedInfoModalProps) {
  const hide = useDialogHide();
  const ownButtons = useMemo(
    () =>
      buttons?.map(
        ({ closeOnPress, onPress, ...button }): ModalButtonRecord => ({
          ...button,
          onPress(event) {
            if (closeOnPress) hide();
            onPress?.(event);
          },
        }),
      ),
    [buttons, hide],
  );
  return <ModalComponent {...rest} buttons={ownButtons} />;
});
