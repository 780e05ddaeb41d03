import { useIsFocused } from '@react-navigation/native';
import type { ReactElement } from 'react';
import { Platform, View } from 'react-native';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { commonStyles } from '@/ui/design/theme/commonStyles';

interface Props {
  children: ReactElement;
}

/** Browsers keep the other tabs, and what lies below a story, drawn under the open screen: the keyboard passes them by. */
function Screen({ children }: Props) {
  return (
    <View {...outOfReach(!useIsFocused())} style={commonStyles.flex1}>
      {children}
    </View>
  );
}

/** Phones take care of it by themselves. */
export const layOutScreen = ({ children }: Props): ReactElement =>
  Platform.OS === 'web' ? <Screen>{children}</Screen> : children;
