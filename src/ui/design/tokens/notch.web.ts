export const hasNotch = false;
