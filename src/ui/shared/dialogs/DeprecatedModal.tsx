import { memo, useState } from 'react';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { ModalComponent, type ModalComponentProps } from '@/ui/design/legacy/ModalComponent';
import { DialogFrame } from '@/ui/shared/modal/DialogFrame';
import type { DialogOptions } from '@/ui/shared/modal/dialogs';

interface DeprecatedModalProps
  extends ModalComponentProps,
    Pick<DialogOptions, 'entering' | 'exiting' | 'hideBackdrop' | 'onBackdropPress' | 'onBackButtonPress'> {
  isOpen?: boolean;
  /** Whether the dialog opens automatically. It may then appear over a button that the user is about to press. */
  isAutoOpened?: boolean;
  onModalHide?: () => void;
}

const ignore = () => undefined;

/** Older centred dialog that a screen opens and closes itself. Use `Modal` in new code. */
export const DeprecatedModal = memo(function DeprecatedModal({
  isOpen = false,
  entering = 'zoom',
  exiting = 'zoom',
  hideBackdrop,
  isAutoOpened,
  onBackdropPress = ignore,
  onBackButtonPress = onBackdropPress,
  onModalHide,
  ...body
}: DeprecatedModalProps) {
  const [isMounted, setMounted] = useState(isOpen);
  if (isOpen && !isMounted) setMounted(true);
  if (!isMounted) return null;

  const onHidden = () => {
    setMounted(false);
    onModalHide?.();
  };
  return (
    <Overlay isAutoOpened={isAutoOpened}>
      <DialogFrame
        {...{
          isOpen,
          entering,
          exiting,
          hideBackdrop,
          onBackdropPress,
          onBackButtonPress,
          isAutoOpened,
          onHidden,
        }}
        onClose={onBackdropPress}
      >
        <ModalComponent {...body} />
      </DialogFrame>
    </Overlay>
  );
});
