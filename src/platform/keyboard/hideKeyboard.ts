import { Keyboard } from 'react-native';

interface TextField {
  focus(): void;
  blur(): void;
}

/** Sends the on-screen keyboard away. */
export const hideKeyboard = (): void => Keyboard.dismiss();

/** Whether the on-screen keyboard is there for somebody who writes. */
export const isKeyboardOpen = (): boolean => Keyboard.isVisible();

/** After what was written in a field is sent: at a computer the next text begins there. Answers whether the field is left. */
export function finishField(field: TextField | null): boolean {
  field?.blur();
  return true;
}

/** What a text field adds so that its return key leaves the focus where somebody at a computer expects it. */
export const getReturnKeyProps = (): { blurOnSubmit?: boolean } => ({});

/** For a button in a text field, which somebody presses while they write there. */
export const leavesKeyboard: object = {};
