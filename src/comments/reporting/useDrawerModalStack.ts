import { useState } from 'react';

/**
 * Returns the state of a drawer and of the dialog that opens over it, and a function that opens the dialog. Both close
 * together.
 */
export function useDrawerModalStack(isOpen: boolean) {
  const [isModalRequested, setModalRequested] = useState(false);
  // Reset the dialog, so that the drawer opens without it the next time.
  if (!isOpen && isModalRequested) setModalRequested(false);
  return {
    openModal: () => setModalRequested(true),
    isDrawerOpen: isOpen,
    isModalOpen: isOpen && isModalRequested,
  };
}
