import { useState } from 'react';
import { useIsActive } from '@/platform/appState/useIsActive';

/**
 * Returns `flag`, but delays its changes while the app isn't active, for example behind a permission dialog. They take
 * effect when the app is active again.
 */
export function useFlagWhenActive(flag: boolean): boolean {
  const isActive = useIsActive();
  const [applied, setApplied] = useState(false);
  if (isActive && applied !== flag) setApplied(flag);
  return isActive ? flag : applied;
}
