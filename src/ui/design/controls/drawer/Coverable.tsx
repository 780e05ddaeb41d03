import { createContext, type ReactNode, useContext } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { outOfReach } from './outOfReach';

const CoveredContext = createContext(false);

/** Whether a dialog or a drawer lies over the place where the view stands. */
export const useIsCovered = (): boolean => useContext(CoveredContext);

interface Props {
  isCovered: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Holds what dialogs lie over. While one does, neither a screen reader nor the keyboard gets there. */
export function Coverable({ isCovered, style, children }: Props) {
  const isBelow = useIsCovered();
  return (
    <View {...outOfReach(isCovered)} style={style}>
      <CoveredContext value={isCovered || isBelow}>{children}</CoveredContext>
    </View>
  );
}
