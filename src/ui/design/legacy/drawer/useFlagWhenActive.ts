import { useState } from 'react';
import { useIsAppActive } from '@/platform/appState/useIsAppActive';

/**
 * Returns `flag`, but delays its changes while the app isn't active, for example behind a permission dialog. They take
 * effect when the app is active again.
 */
export function useFlagWhenActive(flag: boolean): boolean {
  const isActive = useIsAppActive();
  const [applied, setApplied] = useState(false);
  if (isActive && applied !== flag) setApplied(flag);
  return isActive ? flag : applied;
}
