import { useIsFocused, useNavigationState, useRoute } from '@react-navigation/native';
import type { ReactElement } from 'react';
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { commonStyles } from '@/ui/design/theme/commonStyles';

interface Props {
  children: ReactElement;
  style?: StyleProp<ViewStyle>;
}

/** Browsers keep the other tabs, and what lies below a story, drawn under the open screen: the keyboard passes them by. */
function Screen({ children, style }: Props) {
  return (
    <View {...outOfReach(!useIsFocused())} style={[commonStyles.flex1, style]}>
      {children}
    </View>
  );
}

/** Nobody sees a tab while another one is open. Below a story it is seen, and yet without the focus. */
function TabScreen({ children }: Props) {
  const { key } = useRoute();
  const isOpen = useNavigationState(({ routes, index }) => routes[index]?.key === key);
  return <Screen style={!isOpen && unseen}>{children}</Screen>;
}

/** The browser keeps where it was scrolled to, but takes no time for what changes there. */
const unseen = { contentVisibility: 'hidden' } as object;

/** Phones take care of it by themselves. */
export const layOutScreen = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <Screen>{children}</Screen> : children;

export const layOutTab = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <TabScreen>{children}</TabScreen> : children;
