import { type ReactNode, useContext, useEffect, useEffectEvent, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { onBackButton } from '@/platform/backButton';
import { PressBlocker } from '@/ui/design/controls/PressBlocker';
import { useHasJustOpened } from '@/ui/design/controls/useIsNew';
import { BackLayerContext, EscapeContext } from './escape';
import { useBlockContentBelow, useIsOverlayHidden } from './Overlay';
import { useDialogFocus } from './useDialogFocus';

interface Props {
  /** Whether the dialog is open and no other dialog is above it. */
  isOnTop: boolean;
  /**
   * Called when the user presses the phone's back button. Also called for the Escape key and the screen readers' escape
   * gesture, unless the dialog has a sheet that handles them.
   */
  onBack: () => void;
  /** Whether the dialog opened automatically, not because of a press. */
  isAutoOpened?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The outermost view of a dialog or drawer. While it is on top, nothing below can be used. */
export function DialogRoot({ isOnTop: isHighest, onBack, isAutoOpened = false, style, children }: Props) {
  const isHidden = useIsOverlayHidden();
  const isOnTop = isHighest && !isHidden;
  const view = useDialogFocus(isOnTop);
  // Ignore presses right after a dialog has opened automatically, because the user may still mean the page below.
  const isUnread = useHasJustOpened(isAutoOpened);
  useBlockContentBelow(isOnTop);
  const sheetEscape = useRef<() => void>(undefined);
  const closeByEscape = () => !isUnread && (sheetEscape.current ?? onBack)();
  const goBack = useEffectEvent(() => !isUnread && onBack());
  const leave = useEffectEvent(closeByEscape);
  const layer = useContext(BackLayerContext);
  useEffect(
    () => (isOnTop ? onBackButton(() => goBack(), { onEscape: () => leave(), layer }) : undefined),
    [isOnTop, layer],
  );
  return (
    <View
      ref={view}
      role="dialog"
      aria-modal={isOnTop}
      accessibilityViewIsModal={isOnTop}
      // Always create the native view. Otherwise phones would recreate the content when another dialog opens above.
      collapsable={false}
      onAccessibilityEscape={closeByEscape}
      tabIndex={-1}
      style={style}
    >
      <EscapeContext value={sheetEscape}>{children}</EscapeContext>
      {isUnread && <PressBlocker />}
    </View>
  );
}
