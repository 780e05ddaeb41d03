import { impactMedium, notificationError } from '@/platform/haptics';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';

interface Save {
  /** Why the typed value is invalid. Undefined if it is valid. */
  errorMessage: string | undefined;
  /** Called for an invalid value. Must show the error message. */
  showError: () => void;
  /** Called if the value is valid. Must report it to the code that opened the dialog. */
  accept: () => void;
}

/**
 * Returns the action of the button "Save" in dialogs where the user types a value. Closes the dialog if the value is
 * valid.
 */
export function useSaveTypedValue({ errorMessage, showError, accept }: Save): () => void {
  const hide = useDialogHide();
  return () => {
    if (errorMessage) {
      showError();
      notificationError();
      return;
    }
    accept();
    hide();
    impactMedium();
  };
}
