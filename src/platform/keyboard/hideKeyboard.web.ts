import { Keyboard } from 'react-native';
import type * as phone from './hideKeyboard';

/** Where nothing covers the page, a form that fails is put right from where the person was. */
const hasOwnKeys = () => !matchMedia('(pointer: coarse)').matches;

export const hideKeyboard: typeof phone.hideKeyboard = () => {
  if (!hasOwnKeys()) Keyboard.dismiss();
};

export const isKeyboardOpen: typeof phone.isKeyboardOpen = () =>
  !hasOwnKeys() && !!document.activeElement?.matches('input, textarea, [contenteditable]');

export const finishField: typeof phone.finishField = (field) => {
  const isLeft = !hasOwnKeys();
  if (isLeft) field?.blur();
  else field?.focus();
  return isLeft;
};

export const getReturnKeyProps: typeof phone.getReturnKeyProps = () =>
  hasOwnKeys() ? { blurOnSubmit: false } : {};

/** Else the button would take the focus, and with it the caret and the keyboard. */
export const leavesKeyboard: typeof phone.leavesKeyboard = {
  onMouseDown: (press: MouseEvent) => press.preventDefault(),
};
