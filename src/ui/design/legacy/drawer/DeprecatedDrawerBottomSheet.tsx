import BottomSheet, { type BottomSheetBackdropProps, useBottomSheet } from '@gorhom/bottom-sheet';
import { type ReactNode, useCallback, useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { View } from 'react-native';
import { Easing, type SharedValue } from 'react-native-reanimated';
import { whenIdle } from '@/base/whenIdle';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useEscape } from '@/ui/design/controls/drawer/escape';
import { SheetBackdrop, SheetSurface } from '@/ui/design/controls/drawer/SheetBackdrop';
import { PressableArea } from '@/ui/design/controls/PressableOpacity';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { runAfterKeyboardHide } from './runAfterKeyboardHide';

export interface DrawerBottomSheetProps {
  isOpen: boolean;
  /** Of the opening and closing movement, in ms. */
  animationDuration?: number;
  onOpened?: () => void;
  /** Called once when the sheet has closed, be it by the person or by code. */
  onClosed?: () => void;
  avoidKeyboard?: boolean;
  /** The one height of the sheet, its handle included. */
  snapPoints: SharedValue<(string | number)[]>;
  children?: ReactNode;
}

/** The handle's room at the top of the sheet. */
export const HANDLE_HEIGHT = 24;

const elastic = Easing.elastic(0.5);

/** The panel of the older drawers. It opens as soon as it is drawn. */
export function DeprecatedDrawerBottomSheet({
  isOpen,
  animationDuration = 500,
  onOpened,
  onClosed,
  avoidKeyboard = false,
  snapPoints,
  children,
}: DrawerBottomSheetProps) {
  const styles = useDrawerBottomSheetStyles();
  const sheet = useRef<BottomSheet>(null);
  const keyboardHeight = useKeyboardHeight();
  const movement = useMemo(() => ({ duration: animationDuration, easing: elastic }), [animationDuration]);

  const hasRisen = useRef(false);
  const isGoingDown = useRef(false);
  const close = useEffectEvent(() => {
    isGoingDown.current = true;
    if (hasRisen.current) sheet.current?.close();
    // Before it has begun to rise the sheet doesn't listen.
    else onClosed?.();
  });
  useEffect(() => {
    if (isOpen) {
      isGoingDown.current = false;
      // The sheet may still be on its way down.
      sheet.current?.snapToIndex(0);
      return;
    }
    let stop = whenIdle(() => {
      stop = runAfterKeyboardHide(() => close());
    });
    return () => stop();
  }, [isOpen]);

  useEscape(true, () => sheet.current?.close());

  const renderBackdrop = useCallback(
    (props: BottomSheetBackdropProps) => (
      <SheetBackdrop {...props} pressBehavior="close" style={[props.style, styles.backdrop]} />
    ),
    [styles],
  );

  return (
    <View style={[styles.fill, avoidKeyboard && { bottom: keyboardHeight }]}>
      <BottomSheet
        ref={sheet}
        accessible={false}
        accessibilityRole={null}
        accessibilityLabel={null}
        snapPoints={snapPoints}
        enableDynamicSizing={false}
        enablePanDownToClose={true}
        animationConfigs={movement}
        keyboardBlurBehavior="restore"
        activeOffsetX={[-999, 999]}
        activeOffsetY={[-5, 5]}
        backgroundComponent={SheetSurface}
        backgroundStyle={styles.background}
        handleComponent={Handle}
        backdropComponent={renderBackdrop}
        onAnimate={() => {
          hasRisen.current = true;
        }}
        onChange={(index) => {
          if (index < 0) return;
          // In the first moment of its rise the sheet stands where it would close to, and takes itself for closed.
          if (isGoingDown.current) sheet.current?.close();
          else onOpened?.();
        }}
        onClose={onClosed}
      >
        {children}
      </BottomSheet>
    </View>
  );
}

/** Around the bar, which is thin. */
const BAR_MARGIN = { top: 12, bottom: 10, left: 32, right: 32 };

/** Not everybody can drag, so a press on the handle closes the sheet too. */
function Handle() {
  const styles = useDrawerBottomSheetStyles();
  const { close } = useBottomSheet();
  const speak = useSpokenNames();
  return (
    <View style={styles.handle}>
      <PressableArea accessibilityLabel={speak('close')} hitSlop={BAR_MARGIN} onPress={() => close()}>
        <View style={styles.handleIndicator} />
      </PressableArea>
    </View>
  );
}

export const useDrawerBottomSheetStyles = makeStyles(({ colors, spacing }) => ({
  fill: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, pointerEvents: 'box-none' },
  backdrop: { backgroundColor: colors.scrim },
  background: { backgroundColor: colors.bgContent, borderRadius: spacing.radiiCornerRadius },
  handle: { height: HANDLE_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  handleIndicator: {
    width: spacing.l,
    height: spacing.xs,
    borderRadius: spacing.xs / 2,
    backgroundColor: colors.neutral,
  },
}));
