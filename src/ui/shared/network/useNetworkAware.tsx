import { Image } from 'expo-image';
import { type ComponentType, type ReactNode, useEffect } from 'react';
import { Platform, View } from 'react-native';
import { illustrationImages } from '@/assets/illustrations/illustrationImages';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { useIsOnline } from '@/state/network/useIsOnline';
import { screenLocationSelector } from '@/state/screen/selectors';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { NO_NETWORK_PICTURE, NoNetwork } from './NoNetwork';

/**
 * Returns the screen with a notice that covers it while there is no internet connection. Only the screen's bar stays
 * visible. Put the content below the bar into an `OnlineArea`. Call this function once, where the screen's module
 * exports the screen:
 * ```
 * // biome-ignore lint/correctness/useHookAtTopLevel: it makes a component and is no hook
 * export const Favorites = useNetworkAware(FavoritesScreen);
 * ```
 */
export function useNetworkAware<Props extends object>(Screen: ComponentType<Props>): ComponentType<Props> {
  return function NetworkAwareWrapper(props: Props) {
    return (
      <View style={commonStyles.flex1}>
        <Screen {...props} />
        <OfflineCover />
      </View>
    );
  };
}

/** Content that the notice covers while the phone is offline. Keyboards and screen readers can't reach it then. */
export function OnlineArea({ children }: { children: ReactNode }) {
  return (
    <View {...getInertProps(!useIsOnline())} style={commonStyles.flex1}>
      {children}
    </View>
  );
}

function OfflineCover() {
  const isOnline = useIsOnline();
  const isSearch = useAppSelector((state) => screenLocationSelector(state) === SCREENS.SEARCH_RESULT);
  // Load the notice's picture while online. Offline, a browser only has pictures that it has already loaded.
  useEffect(() => {
    if (isOnline && Platform.OS === 'web') Image.prefetch(String(illustrationImages[NO_NETWORK_PICTURE]));
  }, [isOnline]);
  return isOnline ? null : <NoNetwork isOverScreen={true} hasExtraHeight={isSearch} />;
}
