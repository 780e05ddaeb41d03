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
 * Tracks whether the focus is in an area that contains a text field and its buttons. Use this to show the buttons only
 * while the user writes. Don't use the focus of the text field alone: in browsers, a press on a button takes the focus
 * from the field, and the button would disappear before the press counts.
 */
export function useFocusWithin({ onFocus, onBlur }: Listeners) {
  const area = useRef<ComponentRef<typeof View>>(null);
  const [isFocused, setFocused] = useState(false);
  /** Same as `isFocused`, but always current: the focus may leave and return between two renders. */
  const isInside = useRef(false);
  function updateFocus(isInsideNow: boolean, callback: (() => void) | undefined) {
    if (isInside.current === isInsideNow) return;
    isInside.current = isInsideNow;
    setFocused(isInsideNow);
    callback?.();
  }
  const enter = () => updateFocus(true, onFocus);
  const leave = () => updateFocus(false, onBlur);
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
