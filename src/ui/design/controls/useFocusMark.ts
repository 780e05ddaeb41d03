import { type ComponentProps, useMemo, useState } from 'react';
import type { TextInput } from 'react-native';

type Handlers = Pick<ComponentProps<typeof TextInput>, 'onFocus' | 'onBlur'>;

/** Whether a text field has the focus. The caller's handlers are called after the change is noted. */
export function useFocusMark({ onFocus, onBlur }: Handlers) {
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
