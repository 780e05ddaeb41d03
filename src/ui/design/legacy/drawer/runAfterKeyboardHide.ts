import { Keyboard } from 'react-native';

/** Hides the keyboard and then runs the task. Returns a function that cancels the task. */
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
