import { BackHandler } from 'react-native';
import type { BackButton } from './types';

export const { onBackButton }: BackButton = {
  onBackButton(listener) {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      listener?.();
      return true;
    });
    return () => subscription.remove();
  },
};
