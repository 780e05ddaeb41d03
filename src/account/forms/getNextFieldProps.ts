import type { RefObject } from 'react';

/** Returns props for a text field whose return key focuses the next field. */
export const getNextFieldProps = (next: RefObject<{ focus(): void } | null>) =>
  ({
    returnKeyType: 'next',
    // Keep the keyboard open while the focus moves to the next field.
    submitBehavior: 'submit',
    onSubmitEditing: () => next.current?.focus(),
  }) as const;
