/** Keys in the key-value store that record which introductions the user has seen. */
export const ONBOARDING = {
  COMPLETED: 'emit.appIntro.done',
  SNAP_SHARE_COMPLETED: 'emit.snapShareIntro.done',
} as const;
