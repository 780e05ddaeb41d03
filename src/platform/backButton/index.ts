import { BackHandler } from 'react-native';
import type { BackPresses } from './types';

export const { onBackButton }: BackPresses = {
  onBackButton(listener) {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      listener?.();
      return true;
    });
    return () => subscription.remove();
  },
};
