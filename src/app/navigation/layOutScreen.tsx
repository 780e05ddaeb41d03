import { useIsFocused, useNavigationState, useRoute } from '@react-navigation/native';
import type { ReactElement } from 'react';
import { Platform, View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { commonStyles } from '@/ui/design/theme/commonStyles';

interface Props {
  children: ReactElement;
}

interface LayerProps extends Props {
  isCovered: boolean;
  isReachable: boolean;
}

/** Browsers keep other tabs and screens drawn under the open one: the keyboard passes them by. */
const Layer = ({ children, isCovered, isReachable }: LayerProps) => (
  <View {...outOfReach(!isReachable)} style={[commonStyles.flex1, isCovered && unseen]}>
    {children}
  </View>
);

/** A screen of the root stack. Below a story it is seen, and yet without the focus. */
function RootScreen({ children }: Props) {
  const { key } = useRoute();
  const isFocused = useIsFocused();
  const isCovered = useNavigationState(({ routes, index }) =>
    routes
      .slice(routes.findIndex((route) => route.key === key) + 1, index + 1)
      .some(({ name }) => name !== SCREENS.STORIES),
  );
  // What is covered can't be reached anyhow, and to say so would have the browser look at all of it.
  return (
    <Layer isCovered={isCovered} isReachable={isFocused || isCovered}>
      {children}
    </Layer>
  );
}

/** Nobody sees a tab while another one is open. */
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

/** The browser keeps where it was scrolled to, but takes no time for what changes there. */
const unseen = { contentVisibility: 'hidden' } as object;

/** Phones take care of it by themselves. */
export const layOutScreen = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <RootScreen>{children}</RootScreen> : children;

export const layOutTab = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <TabScreen>{children}</TabScreen> : children;
