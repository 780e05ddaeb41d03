import { createContext, type ReactNode, useContext } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { outOfReach, outOfSight } from './outOfReach';

const CoveredContext = createContext(false);

/** Whether a dialog or a drawer lies over the place where the view stands. */
export const useIsCovered = (): boolean => useContext(CoveredContext);

interface Props {
  isCovered: boolean;
  /** Nobody sees it either. */
  isAway?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Holds what dialogs lie over. While one does, neither a screen reader nor the keyboard gets there. */
export function Coverable({ isCovered, isAway = false, style, children }: Props) {
  const isBelow = useIsCovered();
  return (
    <View {...(isAway ? outOfSight(true) : outOfReach(isCovered))} style={[style, isAway && styles.away]}>
      <CoveredContext value={isCovered || isAway || isBelow}>{children}</CoveredContext>
    </View>
  );
}

const styles = StyleSheet.create({ away: { opacity: 0, pointerEvents: 'none' } });
