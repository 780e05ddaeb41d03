/** Keys of the key-value store that remember which introductions a person has seen. */
export const ONBOARDING = {
  COMPLETED: 'emit.appIntro.done',
  SNAP_SHARE_COMPLETED: 'emit.snapShareIntro.done',
} as const;
