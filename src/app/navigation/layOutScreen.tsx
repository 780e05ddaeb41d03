import { useIsFocused, useNavigationState, useRoute } from '@react-navigation/native';
import type { ReactElement } from 'react';
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { commonStyles } from '@/ui/design/theme/commonStyles';

interface Props {
  children: ReactElement;
  style?: StyleProp<ViewStyle>;
}

/** Browsers keep other tabs and screens drawn under the open one: the keyboard passes them by. */
function Screen({ children, style }: Props) {
  return (
    <View {...outOfReach(!useIsFocused())} style={[commonStyles.flex1, style]}>
      {children}
    </View>
  );
}

/** A screen of the root stack. Below a story it is seen, and yet without the focus. */
function RootScreen({ children }: Props) {
  const { key } = useRoute();
  const isCovered = useNavigationState(({ routes, index }) =>
    routes
      .slice(routes.findIndex((route) => route.key === key) + 1, index + 1)
      .some(({ name }) => name !== SCREENS.STORIES),
  );
  const isBelowStory = !useIsFocused() && !isCovered;
  return (
    <View {...outOfReach(isBelowStory)} style={[commonStyles.flex1, isCovered && unseen]}>
      {children}
    </View>
  );
}

/** Nobody sees a tab while another one is open. */
function TabScreen({ children }: Props) {
  const { key } = useRoute();
  const isOpen = useNavigationState(({ routes, index }) => routes[index]?.key === key);
  return <Screen style={!isOpen && unseen}>{children}</Screen>;
}

/** The browser keeps where it was scrolled to, but takes no time for what changes there. */
const unseen = { contentVisibility: 'hidden' } as object;

/** Phones take care of it by themselves. */
export const layOutScreen = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <RootScreen>{children}</RootScreen> : children;

export const layOutTab = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <TabScreen>{children}</TabScreen> : children;
