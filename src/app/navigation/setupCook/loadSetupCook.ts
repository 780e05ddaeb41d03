/**
 * Loads the navigator for setting up a cook. This isn't part of `likelyScreens`, because the navigator itself uses some
 * of those screens.
 */
export const loadSetupCook = async () => (await import('./SetupCookModalStack')).SetupCookModalStack;
