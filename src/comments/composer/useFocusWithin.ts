import { type ComponentRef, useRef, useState } from 'react';
import { Platform, type View } from 'react-native';

interface FocusEvent {
  relatedTarget?: unknown;
}

interface Listeners {
  onFocus?: () => void;
  onBlur?: () => void;
}

/**
 * Whether somebody writes in an area or uses what belongs to its field. In browsers a press on a button takes the focus
 * from the field, and whatever shows only beside the focused field would be gone before the press counts.
 */
export function useFocusWithin({ onFocus, onBlur }: Listeners) {
  const area = useRef<ComponentRef<typeof View>>(null);
  const [isFocused, setFocused] = useState(false);
  /** The same at once: the focus may leave and come back before anything is drawn. */
  const isInside = useRef(false);
  function turn(isInsideNow: boolean, tell: (() => void) | undefined) {
    if (isInside.current === isInsideNow) return;
    isInside.current = isInsideNow;
    setFocused(isInsideNow);
    tell?.();
  }
  const enter = () => turn(true, onFocus);
  const leave = () => turn(false, onBlur);
  const handlers = {
    onFocus: enter,
    onBlur({ relatedTarget }: FocusEvent) {
      const element = area.current as unknown as Node | null;
      if (Platform.OS !== 'web' || !element?.contains(relatedTarget as Node | null)) leave();
    },
  };
  const isBrowser = Platform.OS === 'web';
  return {
    isFocused,
    leave,
    area: { ref: area, ...(isBrowser && (handlers as object)) },
    field: isBrowser ? undefined : { onFocus: enter, onBlur: leave },
  };
}
