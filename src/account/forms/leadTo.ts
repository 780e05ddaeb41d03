import type { RefObject } from 'react';

/** For a field that isn't the last: the keyboard's return key goes on to the next one. */
export const leadTo = (next: RefObject<{ focus(): void } | null>) =>
  ({
    returnKeyType: 'next',
    // Keeps the keyboard open on the way.
    submitBehavior: 'submit',
    onSubmitEditing: () => next.current?.focus(),
  }) as const;
