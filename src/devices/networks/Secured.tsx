import type { ReactNode } from 'react';
import { View } from 'react-native';
import { makeSpokenNames } from '@/i18n/makeSpokenNames';

const useNames = makeSpokenNames({ secured: 'Secured' }, { secured: 'Sécurisé' });

/** Around the lock of a network that asks for a password, for those who don't see it. */
export const Secured = ({ children }: { children: ReactNode }) => (
  <View accessible={true} role="img" aria-label={useNames().secured}>
    {children}
  </View>
);
