import { impactMedium, notificationError } from '@/platform/haptics';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';

interface Save {
  /** What is wrong with the value. */
  errorMessage: string | undefined;
  /** Shows the message. */
  refuse: () => void;
  /** Hands the value back. */
  accept: () => void;
}

/** What "Save" does in every selector: it hands a good value back and closes, and says why it keeps a bad one. */
export function useSelectorSave({ errorMessage, refuse, accept }: Save): () => void {
  const hide = useDialogHide();
  return () => {
    if (errorMessage) {
      refuse();
      notificationError();
      return;
    }
    accept();
    hide();
    impactMedium();
  };
}
