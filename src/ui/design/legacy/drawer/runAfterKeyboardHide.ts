import { Keyboard } from 'react-native';

/** Sends the keyboard away and runs the task once it has gone. Answers how to call the task off. */
export function runAfterKeyboardHide(task: () => void): () => void {
  if (!Keyboard.isVisible()) {
    task();
    return () => undefined;
  }
  const subscription = Keyboard.addListener('keyboardDidHide', () => {
    subscription.remove();
    task();
  });
  Keyboard.dismiss();
  return () => subscription.remove();
}
