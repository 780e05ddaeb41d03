/** What is toasted every day, in the oven's preset tree: bread, then bagels. */
export const TOAST_MANUAL_PATHS = ['root|toast|bread|results', 'root|toast|bagel|results'] as const;

/** The node whose children are all that the oven toasts. */
export const TOAST_ROOT_PATH = 'root|toast';
