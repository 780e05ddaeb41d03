import { useState } from 'react';
import { useIsActive } from '@/platform/appState/useIsActive';

/**
 * The flag, except that a change waits while the app is not in front, as behind a permission dialog: after that it has to
 * take effect as well.
 */
export function useWhileActive(flag: boolean): boolean {
  const isActive = useIsActive();
  const [applied, setApplied] = useState(false);
  if (isActive && applied !== flag) setApplied(flag);
  return isActive ? flag : applied;
}
