import { BackHandler } from 'react-native';
import { addBackListener, getActiveListener } from './listeners';
import { BackLayer, type BackPresses } from './types';

export const { onBackButton }: BackPresses = {
  onBackButton(onBack, { layer = BackLayer.Screen } = {}) {
    const stop = addBackListener({ onBack, onEscape: undefined, layer });
    // Call the listener that has priority. The phone itself would always call the one that was added last.
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      getActiveListener()?.onBack?.();
      return true;
    });
    return () => {
      stop();
      subscription.remove();
    };
  },
};
