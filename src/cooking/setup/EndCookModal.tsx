/*
 * Turns the question from `useEndCook` into a modal with a button to stay and, if the cook can be
 * ended from here, one to end it.
 */
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useEndCook } from './useEndCook';

/** `EndCookDrawer` as a dialog in the middle of the screen. */
export function EndCookModal(props: DialogProps['EndCookModal']) {
  const hide = useDialogHide();
  const { title, name, text, warning, button, cancel, end } = useEndCook(props);
  const stay = { text: cancel, onPress: hide };
  // Closes the dialog before ending the cook, and doesn't wait for a result.
  const press = () => {
    hide();
    end?.();
  };
  // Without `end`, just the button to stay is offered.
  return (
    <ModalComponent
      size={warning ? 'medium' : 'small'}
      title={title}
      subTitle={name}
      description={text}
      warning={warning}
      warningColor="textDestructiveSecondary"
      buttons={end ? [stay, { text: button, color: 'danger', onPress: press }] : [stay]}
    />
  );
}
