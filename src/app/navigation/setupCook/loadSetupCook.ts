/** Apart from the other likely screens, as those of this stack are among them. */
export const loadSetupCook = async () => (await import('./SetupCookModalStack')).SetupCookModalStack;
