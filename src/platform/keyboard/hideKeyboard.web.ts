import { Keyboard } from 'react-native';
import type * as phone from './hideKeyboard';

/**
 * Whether the device has a physical keyboard. No on-screen keyboard then covers the page, so the focus can stay in a
 * text field, for example to correct the text.
 */
const hasOwnKeys = () => !matchMedia('(pointer: coarse)').matches;

export const hideKeyboard: typeof phone.hideKeyboard = () => {
  if (!hasOwnKeys()) Keyboard.dismiss();
};

export const isKeyboardOpen: typeof phone.isKeyboardOpen = () =>
  !hasOwnKeys() && !!document.activeElement?.matches('input, textarea, [contenteditable]');

export const blurAfterSubmit: typeof phone.blurAfterSubmit = (field) => {
  const shouldBlur = !hasOwnKeys();
  if (shouldBlur) field?.blur();
  else field?.focus();
  return shouldBlur;
};

export const getReturnKeyProps: typeof phone.getReturnKeyProps = () =>
  hasOwnKeys() ? { blurOnSubmit: false } : {};

/** Prevents a button from taking the focus, which would remove the caret and close the keyboard. */
export const keepKeyboardOpenProps: typeof phone.keepKeyboardOpenProps = {
  onMouseDown: (press: MouseEvent) => press.preventDefault(),
};
