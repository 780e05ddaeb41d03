import { memo, useState } from 'react';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { ModalComponent, type ModalComponentProps } from '@/ui/design/legacy/ModalComponent';
import { DialogFrame } from '@/ui/shared/modal/DialogFrame';
import type { DialogOptions } from '@/ui/shared/modal/dialogs';

interface DeprecatedModalProps
  extends ModalComponentProps,
    Pick<DialogOptions, 'entering' | 'exiting' | 'hideBackdrop' | 'onBackdropPress' | 'onBackButtonPress'> {
  isOpen?: boolean;
  /** It comes by itself, and may come over a button that somebody is about to press. */
  isUnasked?: boolean;
  /** Called once the dialog has left. */
  onModalHide?: () => void;
}

const ignore = () => undefined;

/** The older centred dialog that a screen opens and closes itself. New code takes `Modal`. */
export const DeprecatedModal = memo(function DeprecatedModal({
  isOpen = false,
  entering = 'zoom',
  exiting = 'zoom',
  hideBackdrop,
  isUnasked,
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
    <Overlay isUnasked={isUnasked}>
      <DialogFrame
        {...{
          isOpen,
          entering,
          exiting,
          hideBackdrop,
          onBackdropPress,
          onBackButtonPress,
          isUnasked,
          onHidden,
        }}
        onClose={onBackdropPress}
      >
        <ModalComponent {...body} />
      </DialogFrame>
    </Overlay>
  );
});
