import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { onBackButton } from '@/platform/backButton';

/**
 * While `active`, the phone's back button calls `handler` on the screen that holds this, in place of going back. Without
 * one it does nothing.
 */
export function useBackHandler(active: boolean, handler?: () => void): void {
  useFocusEffect(useCallback(() => (active ? onBackButton(handler) : undefined), [active, handler]));
}
