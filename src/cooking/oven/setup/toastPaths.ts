/** Paths of the presets for bread and bagels. */
export const TOAST_MANUAL_PATHS = ['root|toast|bread|results', 'root|toast|bagel|results'] as const;

/** Path of the node that contains all kinds of toast. */
export const TOAST_ROOT_PATH = 'root|toast';
