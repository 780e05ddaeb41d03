import { useState } from 'react';

/** For a dialog that opens over its drawer; both close together. */
export function useDrawerModalStack(isOpen: boolean) {
  const [isModalWanted, setModalWanted] = useState(false);
  // The next time the drawer opens alone.
  if (!isOpen && isModalWanted) setModalWanted(false);
  return {
    openModal: () => setModalWanted(true),
    isDrawerOpen: isOpen,
    isModalOpen: isOpen && isModalWanted,
  };
}
