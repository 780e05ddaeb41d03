import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';

/** Around the lock of a network that asks for a password, for those who don't see it. */
export function Secured({ children }: { children: ReactNode }) {
  const speak = useSpokenNames();
  return (
    <View accessible={true} role="img" aria-label={speak('secured')}>
      {children}
    </View>
  );
}
