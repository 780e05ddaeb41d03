import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';

/** Describes the lock icon of a secured network to screen readers. */
export function SecuredNetworkLabel({ children }: { children: ReactNode }) {
  const getAccessibleName = useAccessibilityNames();
  return (
    <View accessible={true} role="img" aria-label={getAccessibleName('secured')}>
      {children}
    </View>
  );
}
