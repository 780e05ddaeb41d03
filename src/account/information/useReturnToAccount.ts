import { useCallback } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/** Back to the account's screen, without the screens above it. */
export function useReturnToAccount() {
  const { popTo } = useAppNavigation();
  return useCallback(() => popTo(SCREENS.ACCOUNT_INFORMATION), [popTo]);
}
