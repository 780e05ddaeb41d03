import { type ComponentProps, useMemo, useState } from 'react';
import type { TextInput } from 'react-native';

type Handlers = Pick<ComponentProps<typeof TextInput>, 'onFocus' | 'onBlur'>;

/**
 * Returns whether a text field has the focus, and handlers for the field. These handlers also call the caller's
 * `onFocus` and `onBlur`.
 */
export function useFieldFocus({ onFocus, onBlur }: Handlers) {
  const [isFocused, setFocused] = useState(false);
  const handlers = useMemo<Required<Handlers>>(
    () => ({
      onFocus: (event) => {
        setFocused(true);
        onFocus?.(event);
      },
      onBlur: (event) => {
        setFocused(false);
        onBlur?.(event);
      },
    }),
    [onFocus, onBlur],
  );
  return { isFocused, handlers };
}
