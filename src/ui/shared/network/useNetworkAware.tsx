import { Image } from 'expo-image';
import { type ComponentType, type ReactNode, useEffect } from 'react';
import { Platform, View } from 'react-native';
import { illustrationImages } from '@/assets/illustrations/illustrationImages';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { useIsOnline } from '@/state/network/useIsOnline';
import { screenLocationSelector } from '@/state/screen/selectors';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { NoNetwork, PICTURE } from './NoNetwork';

/**
 * Makes a screen that is covered while the internet is out of reach, but for its bar. What stands below that is an
 * `OnlineArea`. Called once, where the screen's module exports it:
 *
 *     // biome-ignore lint/correctness/useHookAtTopLevel: it makes a component and is no hook
 *     export const Favorites = useNetworkAware(FavoritesScreen);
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

/** What the notice covers: neither the keyboard nor a screen reader gets there meanwhile. */
export function OnlineArea({ children }: { children: ReactNode }) {
  return (
    <View {...outOfReach(!useIsOnline())} style={commonStyles.flex1}>
      {children}
    </View>
  );
}

function OfflineCover() {
  const isOnline = useIsOnline();
  const isSearch = useAppSelector((state) => screenLocationSelector(state) === SCREENS.SEARCH_RESULT);
  // A browser has only the pictures that it has fetched while it could.
  useEffect(() => {
    if (isOnline && Platform.OS === 'web') Image.prefetch(String(illustrationImages[PICTURE]));
  }, [isOnline]);
  return isOnline ? null : <NoNetwork isOverScreen={true} hasExtraHeight={isSearch} />;
}
