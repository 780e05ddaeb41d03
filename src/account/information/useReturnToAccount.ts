import { StackActions, useNavigation } from '@react-navigation/native';
import { useCallback } from 'react';
import { SCREENS } from '@/navigation/screens';

/** Back to the account's screen, without the screens above it. */
export function useReturnToAccount() {
  const navigation = useNavigation();
  return useCallback(
    () => navigation.dispatch(StackActions.popTo(SCREENS.ACCOUNT_INFORMATION)),
    [navigation],
  );
}
