import { type ComponentRef, type RefObject, useEffect, useRef, useState } from 'react';
import { Platform, type View } from 'react-native';
import { headings } from '@/platform/headings';

/** Browsers bring what gets the focus into sight, and move a sheet for it that is still on its way up. */
function undoScroll({ target }: Event): void {
  if (target instanceof HTMLElement && getComputedStyle(target).overflowY === 'hidden') target.scrollTop = 0;
}

/**
 * In a browser, moves the keyboard's focus into the dialog while it is on top, and afterwards back to where it was, or to
 * the screen that shows by then. Phones do so by themselves.
 */
export function useFocus(isOnTop: boolean): RefObject<ComponentRef<typeof View> | null> {
  const view = useRef<ComponentRef<typeof View>>(null);
  // What opened the dialog loses the focus as soon as the dialog covers it.
  const [opener] = useState(() => (Platform.OS === 'web' ? (document.activeElement as HTMLElement) : null));

  useEffect(() => {
    const forget = headings.nameDialog(view.current);
    return () => {
      forget();
      // The opener may have stood in a dialog that closed with this one.
      headings.regainFocus();
    };
  }, []);
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    const element = view.current as unknown as HTMLElement;
    element.addEventListener('scroll', undoScroll, true);
    return () => element.removeEventListener('scroll', undoScroll, true);
  }, []);
  useEffect(() => {
    if (Platform.OS !== 'web' || !isOnTop) return;
    const element = view.current as unknown as HTMLElement;
    if (!element.contains(document.activeElement)) element.focus({ preventScroll: true });
    // After what covers the opener has let go of it.
    return () =>
      queueMicrotask(() => {
        opener?.focus({ preventScroll: true });
        headings.regainFocus();
      });
  }, [isOnTop, opener]);
  return view;
}
