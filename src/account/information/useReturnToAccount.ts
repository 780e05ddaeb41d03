import { useCallback } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/** Returns a function that closes all screens above the account screen. */
export function useReturnToAccount() {
  const { popTo } = useAppNavigation();
  return useCallback(() => popTo(SCREENS.ACCOUNT_INFORMATION), [popTo]);
}
