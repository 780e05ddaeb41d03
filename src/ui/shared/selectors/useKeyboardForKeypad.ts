import { type ComponentRef, type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { Platform, type View } from 'react-native';
import { isShown } from '@/platform/elements/isShown';

interface Keypad {
  onNumberPress: (digit: string) => void;
  onBackspace: () => void;
  onSave: () => void;
}

/** Elements that handle typed keys themselves. */
const OWN_KEYS = 'input, textarea, [contenteditable]';
const PRESSED_BY_ENTER = 'button, a, [role="button"], [role="link"], [role="checkbox"]';

/**
 * Lets the user of a computer type on its keyboard instead of the keypad on the screen. Ignores the keys while
 * something covers the keypad.
 */
export function useKeyboardForKeypad(keypad: Keypad): RefObject<ComponentRef<typeof View> | null> {
  const view = useRef<ComponentRef<typeof View>>(null);
  const type = useEffectEvent((event: KeyboardEvent) => {
    const element = view.current as unknown as HTMLElement | null;
    const target = event.target as Element | null;
    if (event.ctrlKey || event.metaKey || event.altKey || target?.closest?.(OWN_KEYS)) return;
    if (!element || !isShown(element) || element.closest('[inert]')) return;
    if (/^\d$/.test(event.key)) keypad.onNumberPress(event.key);
    else if (event.key === 'Backspace') keypad.onBackspace();
    else if (event.key === 'Enter' && !target?.closest?.(PRESSED_BY_ENTER)) {
      // Prevent the browser from also pressing a button. Saving returns the focus to the button that opened the dialog,
      // and the same key press would press it again.
      event.preventDefault();
      keypad.onSave();
    }
  });
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    const onKeyDown = (event: KeyboardEvent) => type(event);
    document.addEventListener('keydown', onKeyDown);
    return () => document.removeEventListener('keydown', onKeyDown);
  }, []);
  return view;
}
