import { Keyboard } from 'react-native';

interface TextField {
  focus(): void;
  blur(): void;
}

export const hideKeyboard = (): void => Keyboard.dismiss();

export const isKeyboardOpen = (): boolean => Keyboard.isVisible();

/**
 * Called after the text of a field was sent. On phones, this removes the focus from the field. On computers, the focus
 * stays for the next text. Returns whether the focus was removed.
 */
export function blurAfterSubmit(field: TextField | null): boolean {
  field?.blur();
  return true;
}

/**
 * Returns properties for a text field. On computers, they keep the focus in the field after the user has pressed the
 * return key.
 */
export const getReturnKeyProps = (): { blurOnSubmit?: boolean } => ({});

/** Properties for a button in a text field, so that a press doesn't close the keyboard. */
export const keepKeyboardOpenProps: object = {};
