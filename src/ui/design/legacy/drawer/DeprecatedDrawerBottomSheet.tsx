import BottomSheet, { type BottomSheetBackdropProps, useBottomSheet } from '@gorhom/bottom-sheet';
import { type ReactNode, useCallback, useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { View } from 'react-native';
import { Easing, type SharedValue } from 'react-native-reanimated';
import { whenIdle } from '@/base/whenIdle';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useEscape } from '@/ui/design/controls/drawer/escape';
import { SheetBackdrop, SheetSurface } from '@/ui/design/controls/drawer/SheetBackdrop';
import { useClosedOnce } from '@/ui/design/controls/drawer/useClosedOnce';
import { PressableArea } from '@/ui/design/controls/PressableOpacity';
import { markShown } from '@/ui/design/controls/presses';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { runAfterKeyboardHide } from './runAfterKeyboardHide';

export interface DrawerBottomSheetProps {
  isOpen: boolean;
  /** Duration of opening and closing, in ms. */
  animationDuration?: number;
  onOpened?: () => void;
  /** Called once when the sheet has closed, no matter whether the user or code closed it. */
  onClosed?: () => void;
  avoidKeyboard?: boolean;
  /** The only height of the sheet, including its handle. The list has one item. */
  snapPoints: SharedValue<(string | number)[]>;
  children?: ReactNode;
}

/** Height of the handle area at the top of the sheet, in points. */
export const HANDLE_HEIGHT = 24;

const elastic = Easing.elastic(0.5);

/** The panel of the older drawers. It opens as soon as it is rendered. */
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

  const finish = useClosedOnce(isOpen, onClosed);
  const hasRisen = useRef(false);
  const isGoingDown = useRef(false);
  const close = useEffectEvent(() => {
    isGoingDown.current = true;
    if (hasRisen.current) sheet.current?.close();
    // If the opening animation hasn't started yet, end immediately, because the sheet would ignore `close()`.
    else finish();
  });
  useEffect(() => {
    if (isOpen) {
      isGoingDown.current = false;
      // Open the sheet again if it is still closing.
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
          // Repeat the call if the sheet should already be closing. A sheet that has just started to open ignores
          // `close()`, because it is still at its closed position.
          if (isGoingDown.current) sheet.current?.close();
          else {
            markShown();
            onOpened?.();
          }
        }}
        onClose={finish}
      >
        {children}
      </BottomSheet>
    </View>
  );
}

/** Margin of the touch area around the thin bar of the handle, in points. */
const BAR_MARGIN = { top: 12, bottom: 10, left: 32, right: 32 };

/** The handle of the sheet. A press on it closes the sheet, for users who can't drag. */
function Handle() {
  const styles = useDrawerBottomSheetStyles();
  const { close } = useBottomSheet();
  const getAccessibleName = useAccessibilityNames();
  return (
    <View style={styles.handle}>
      <PressableArea
        accessibilityLabel={getAccessibleName('close')}
        hitSlop={BAR_MARGIN}
        onPress={() => close()}
      >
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
