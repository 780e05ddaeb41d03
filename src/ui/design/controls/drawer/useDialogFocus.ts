import { type ComponentRef, type RefObject, useEffect, useRef, useState } from 'react';
import { Platform, type View } from 'react-native';
import { headings } from '@/platform/headings';

/**
 * Undoes the scrolling to an element that gets the focus. In browsers, it would shift a sheet that is still opening.
 */
function undoScroll({ target }: Event): void {
  if (target instanceof HTMLElement && getComputedStyle(target).overflowY === 'hidden') target.scrollTop = 0;
}

/**
 * In browsers, moves the keyboard focus into the dialog while it is on top. Afterwards the focus returns to the
 * previous element or to the current screen. Phones do this themselves.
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
