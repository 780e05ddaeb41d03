import { BackHandler } from 'react-native';
import { getHearing, listen } from './listeners';
import { BackLayer, type BackPresses } from './types';

export const { onBackButton }: BackPresses = {
  onBackButton(hear, { layer = BackLayer.Screen } = {}) {
    const stop = listen({ hear, onEscape: undefined, layer });
    // The phone calls the latest one, whose turn it may not be.
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      getHearing()?.hear?.();
      return true;
    });
    return () => {
      stop();
      subscription.remove();
    };
  },
};
