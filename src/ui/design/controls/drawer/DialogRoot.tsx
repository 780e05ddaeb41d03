import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { onBackButton } from '@/platform/backButton';
import { useBlocking } from './Overlay';
import { outOfReach } from './outOfReach';
import { useFocus } from './useFocus';

interface Props {
  /** It is open, and no other dialog lies above it. */
  isOnTop: boolean;
  isCovered?: boolean;
  /** Called for the phone's back button, Escape and the screen readers' gesture for it, in place of the screen. */
  onBack: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The outermost view of whatever waits for the user above a screen. While it is on top, nothing below can be used. */
export function DialogRoot({ isOnTop, isCovered = false, onBack, style, children }: Props) {
  const view = useFocus(isOnTop);
  useBlocking(isOnTop);
  const goBack = useEffectEvent(onBack);
  useEffect(() => (isOnTop ? onBackButton(() => goBack()) : undefined), [isOnTop]);
  return (
    <View
      ref={view}
      role="dialog"
      aria-modal={isOnTop}
      accessibilityViewIsModal={isOnTop}
      onAccessibilityEscape={onBack}
      {...outOfReach(isCovered)}
      tabIndex={-1}
      style={style}
    >
      {children}
    </View>
  );
}
