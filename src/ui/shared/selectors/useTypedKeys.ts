import { type ComponentRef, type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { Platform, type View } from 'react-native';
import { isShown } from '@/platform/elements/isShown';

interface Keypad {
  onNumberPress: (digit: string) => void;
  onBackspace: () => void;
  onSave: () => void;
}

/** Where a key has a meaning of its own. */
const OWN_KEYS = 'input, textarea, [contenteditable]';
const PRESSED_BY_ENTER = 'button, a, [role="button"], [role="link"], [role="checkbox"]';

/** Lets the keys of a computer work a keypad on the screen, as long as nothing lies above it. */
export function useTypedKeys(keypad: Keypad): RefObject<ComponentRef<typeof View> | null> {
  const view = useRef<ComponentRef<typeof View>>(null);
  const type = useEffectEvent((event: KeyboardEvent) => {
    const element = view.current as unknown as HTMLElement | null;
    const target = event.target as Element | null;
    if (event.ctrlKey || event.metaKey || event.altKey || target?.closest?.(OWN_KEYS)) return;
    if (!element || !isShown(element) || element.closest('[inert]')) return;
    if (/^\d$/.test(event.key)) keypad.onNumberPress(event.key);
    else if (event.key === 'Backspace') keypad.onBackspace();
    else if (event.key === 'Enter' && !target?.closest?.(PRESSED_BY_ENTER)) {
      // The focus goes back to the button that opened the dialog, which the same key would press.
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
