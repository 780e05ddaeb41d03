import { Keyboard } from 'react-native';

/** Sends the on-screen keyboard away. */
export const hideKeyboard = (): void => Keyboard.dismiss();

/** What a text field adds so that its return key leaves the focus where somebody at a computer expects it. */
export const getReturnKeyProps = (): { blurOnSubmit?: boolean } => ({});
