import { createContext, type ReactNode, useContext } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { getHiddenProps, getInertProps } from './inertProps';

const CoveredContext = createContext(false);

/** Whether a dialog or a drawer covers this view. */
export const useIsCovered = (): boolean => useContext(CoveredContext);

interface Props {
  isCovered: boolean;
  /** Whether the content is also invisible. */
  isHidden?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Content that dialogs can cover. While covered, it can't be reached by screen readers or the keyboard. */
export function Coverable({ isCovered, isHidden = false, style, children }: Props) {
  const isBelow = useIsCovered();
  return (
    <View
      {...(isHidden ? getHiddenProps(true) : getInertProps(isCovered))}
      style={[style, isHidden && styles.away]}
    >
      <CoveredContext value={isCovered || isHidden || isBelow}>{children}</CoveredContext>
    </View>
  );
}

const styles = StyleSheet.create({ away: { opacity: 0, pointerEvents: 'none' } });
