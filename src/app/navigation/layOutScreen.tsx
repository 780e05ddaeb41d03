import { useIsFocused, useNavigationState, useRoute } from '@react-navigation/native';
import type { ReactElement } from 'react';
import { Platform, View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { commonStyles } from '@/ui/design/theme/commonStyles';

interface Props {
  children: ReactElement;
}

interface LayerProps extends Props {
  isCovered: boolean;
  isReachable: boolean;
}

/**
 * Wraps a screen or tab. Browsers keep covered screens mounted, so the wrapper hides them and makes them unreachable
 * for the keyboard.
 */
const Layer = ({ children, isCovered, isReachable }: LayerProps) => (
  <View {...getInertProps(!isReachable)} style={[commonStyles.flex1, isCovered && unseen]}>
    {children}
  </View>
);

/** A screen of the root stack. Stays visible below a story, but can't be focused. */
function RootScreen({ children }: Props) {
  const { key } = useRoute();
  const isFocused = useIsFocused();
  const isCovered = useNavigationState(({ routes, index }) =>
    routes
      .slice(routes.findIndex((route) => route.key === key) + 1, index + 1)
      .some(({ name }) => name !== SCREENS.STORIES),
  );
  // Don't mark covered screens as unreachable. Their hidden content can't be reached anyway, and the browser would have
  // to process all of it for the change.
  return (
    <Layer isCovered={isCovered} isReachable={isFocused || isCovered}>
      {children}
    </Layer>
  );
}

function TabScreen({ children }: Props) {
  const { key } = useRoute();
  const isFocused = useIsFocused();
  const isOpen = useNavigationState(({ routes, index }) => routes[index]?.key === key);
  return (
    <Layer isCovered={!isOpen} isReachable={isFocused}>
      {children}
    </Layer>
  );
}

/** Hides a layer. The browser keeps its scroll position, but doesn't render its changes. */
const unseen = { contentVisibility: 'hidden' } as object;

/** Only browsers need the wrapper. Phones hide covered screens themselves. */
export const layOutScreen = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <RootScreen>{children}</RootScreen> : children;

export const layOutTab = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <TabScreen>{children}</TabScreen> : children;
