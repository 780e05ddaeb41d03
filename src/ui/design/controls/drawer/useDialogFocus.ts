import { type ComponentRef, type RefObject, useEffect, useRef, useState } from 'react';
import { AccessibilityInfo, Platform, TextInput, type View } from 'react-native';
import { headings } from '@/platform/headings';

/**
 * Undoes the scrolling to an element that gets the focus. In browsers, it would shift a sheet that is still opening.
 */
function undoScroll({ target }: Event): void {
  if (target instanceof HTMLElement && getComputedStyle(target).overflowY === 'hidden') target.scrollTop = 0;
}

/** Time in ms for a dialog to appear. Screen readers skip what is still outside the screen. */
const OPENING_MS = 300;

/**
 * Moves the focus into the dialog while it is on top: that of screen readers on phones, that of the keyboard in
 * browsers. In browsers, the focus then returns to the previous element or to the current screen.
 */
export function useDialogFocus(isOnTop: boolean): RefObject<ComponentRef<typeof View> | null> {
  const view = useRef<ComponentRef<typeof View>>(null);
  // Remember the element that opened the dialog. It loses the focus as soon as the dialog covers it.
  const [opener] = useState(() => (Platform.OS === 'web' ? (document.activeElement as HTMLElement) : null));

  useEffect(() => {
    const forget = headings.labelDialog(view.current);
    return () => {
      forget();
      // Focus the current screen if the element that opened the dialog no longer exists. It may have been in another
      // dialog, which has closed, too.
      headings.restoreFocus();
    };
  }, []);
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    const element = view.current as unknown as HTMLElement;
    element.addEventListener('scroll', undoScroll, true);
    return () => element.removeEventListener('scroll', undoScroll, true);
  }, []);
  useEffect(() => {
    if (Platform.OS === 'web' || !isOnTop) return;
    // Phones only notice new windows, and a dialog is a view in the app's window.
    const event = Platform.OS === 'ios' ? 'focus' : 'windowStateChange';
    const timer = setTimeout(() => {
      // Leave the focus in a text field that had it from the start.
      const isTyping = !!TextInput.State.currentlyFocusedInput();
      if (view.current && !isTyping) AccessibilityInfo.sendAccessibilityEvent(view.current, event);
    }, OPENING_MS);
    return () => clearTimeout(timer);
  }, [isOnTop]);
  useEffect(() => {
    if (Platform.OS !== 'web' || !isOnTop) return;
    const element = view.current as unknown as HTMLElement;
    if (!element.contains(document.activeElement)) element.focus({ preventScroll: true });
    // Return the focus only when the dialog no longer covers the element.
    return () =>
      queueMicrotask(() => {
        opener?.focus({ preventScroll: true });
        headings.restoreFocus();
      });
  }, [isOnTop, opener]);
  return view;
}
