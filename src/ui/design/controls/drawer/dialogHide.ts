import { createContext, useContext } from 'react';

/**
 * Closes the dialog that holds the view, and does nothing where none does. The modal host provides it around each
 * dialog that it shows; it may be called more than once.
 */
export const DialogHideContext = createContext<() => void>(() => undefined);

export const useDialogHide = (): (() => void) => useContext(DialogHideContext);
