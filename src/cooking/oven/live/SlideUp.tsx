/*
 * Wraps a `BottomSheet` with two resting positions: index 0 is the fixed collapsed height, and
 * index 1 is the content height that dynamic sizing adds. Pressing the handle or the backdrop, the
 * back button and dragging all move the sheet itself, and `isOpen` follows from its `onChange`.
 * That state then controls the header, the back button listener, the inert content and the calls
 * of `onToggle`.
 */
import BottomSheet, { type BottomSheetBackdropProps, BottomSheetScrollView } from '@gorhom/bottom-sheet';
import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { onBackButton } from '@/platform/backButton';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { SheetBackdrop, SheetSurface } from '@/ui/design/controls/drawer/SheetBackdrop';
import { PressableArea } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Props {
  /**
   * Also the accessible name of the handle, which thus has a name while the text is hidden.
   */
  header: string;
  /** Whether the header also shows while the sheet is closed. */
  showHeader: boolean;
  /** Disables the content. The sheet can still be closed, but not opened. */
  disabled: boolean;
  /** Called when the sheet opens and covers the content above it, and when it closes. */
  onToggle?: (isOpen: boolean) => void;
  /**
   * Stays mounted while the sheet is closed, so its state survives closing.
   */
  children: ReactNode;
}

/** Sheet at the bottom of the screen whose upper edge is always visible. It opens to the height of its content. */
export function SlideUp({ header, showHeader, disabled, onToggle, children }: Props) {
  const { spacing } = useTheme();
  const styles = useStyles();
  const sheet = useRef<BottomSheet>(null);
  // Set only in `onChange`, so that it is also right after a drag. Setting it elsewhere could make
  // it differ from the sheet's real position.
  const [isOpen, setOpen] = useState(false);
  // Adds up the parts of the handle: the bar, the padding above and below it, and the header if it
  // shows while closed. If xs were 4, s 8 and xl 32, the height would be 20 without the header and
  // 52 with it.
  const collapsedHeight = spacing.xs + 2 * spacing.s + (showHeader ? spacing.xl : 0);
  // Keeps the same array between renders, so that the sheet gets new snap points only when the
  // height changes.
  const snapPoints = useMemo(() => [collapsedHeight], [collapsedHeight]);

  // `disabled` is checked only for opening, so a sheet that gets disabled while open can still be
  // closed.
  const toggle = useStableCallback(() => {
    if (isOpen) sheet.current?.collapse();
    else if (!disabled) sheet.current?.expand();
  });
  // A screen can stay mounted beneath another one. Without this check, its open sheet would react
  // to a back press meant for the screen on top.
  const isFocused = useIsFocused();
  // The result of `onBackButton` serves as the effect's cleanup, which ends the listening on
  // closing, on losing focus and on unmounting.
  useEffect(() => {
    if (isOpen && isFocused) return onBackButton(() => sheet.current?.collapse());
  }, [isOpen, isFocused]);

  // Reads the latest `onToggle` without making it a dependency. Otherwise a new function from the
  // parent would report false and then true while the sheet stays open.
  const cover = useEffectEvent((isCovered: boolean) => onToggle?.(isCovered));
  // The cleanup reports the closing, and also covers an unmount while open. The initial closed
  // state isn't reported.
  useEffect(() => {
    if (!isOpen) return;
    cover(true);
    return () => cover(false);
  }, [isOpen]);

  // The sheet uses this function as a component, so a new identity on each render would mount the
  // backdrop anew.
  const renderBackdrop = useCallback(
    (props: BottomSheetBackdropProps) => (
      <SheetBackdrop
        {...props}
        appearsOnIndex={1}
        disappearsOnIndex={0}
        pressBehavior="collapse"
        style={[props.style, styles.backdrop]}
      />
    ),
    [styles],
  );
  // A header that is hidden while closed appears once the sheet has opened, so it takes no part in
  // `collapsedHeight`.
  const hasHeader = showHeader || isOpen;
  // `aria-disabled` is left false while the sheet is open, because a press then still closes it.
  const renderHandle = useCallback(
    () => (
      <PressableArea
        role="button"
        accessibilityLabel={header}
        aria-expanded={isOpen}
        aria-disabled={disabled && !isOpen}
        onPress={toggle}
        style={[styles.handle, disabled && styles.faded]}
      >
        <View style={styles.bar} />
        {hasHeader && (
          <View style={styles.header}>
            <Typography variant="headline">{header}</Typography>
          </View>
        )}
      </PressableArea>
    ),
    [header, hasHeader, isOpen, disabled, toggle, styles],
  );

  // The same rule as in `toggle`, applied to dragging.
  const canDrag = isOpen || !disabled;
  // The first view takes up the collapsed height in the normal layout, so the page above ends
  // where the closed sheet begins. The sheet itself lies in a layer over the whole parent, which
  // gives it room to open.
  return (
    <>
      <View style={{ height: collapsedHeight }} />
      <View style={styles.layer}>
        <BottomSheet
          ref={sheet}
          accessible={false}
          accessibilityRole={null}
          accessibilityLabel={null}
          index={0}
          snapPoints={snapPoints}
          enableDynamicSizing={true}
          enableHandlePanningGesture={canDrag}
          enableContentPanningGesture={canDrag}
          // Leave horizontal gestures to the content.
          activeOffsetY={[-5, 5]}
          backgroundComponent={SheetSurface}
          backgroundStyle={styles.surface}
          handleComponent={renderHandle}
          backdropComponent={renderBackdrop}
          onChange={(index) => setOpen(index > 0)}
        >
          <BottomSheetScrollView alwaysBounceVertical={false} contentContainerStyle={styles.content}>
            <View {...getInertProps(disabled || !isOpen)}>{children}</View>
            {disabled && <View style={styles.veil} />}
          </BottomSheetScrollView>
        </BottomSheet>
      </View>
    </>
  );
}

const BAR_WIDTH = 116;

/**
 * `box-none` lets presses beside the sheet reach the page under the layer. Changes to the padding
 * of `handle` or the heights of `bar` and `header` must also go into `collapsedHeight`, or the
 * closed sheet cuts off its handle or shows some content.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  backdrop: { backgroundColor: colors.surfaceModalBackground },
  surface: {
    backgroundColor: colors.surfacePrimaryCard,
    borderTopLeftRadius: spacing.radiiCornerRadius,
    borderTopRightRadius: spacing.radiiCornerRadius,
  },
  handle: { alignItems: 'center', paddingTop: spacing.s, paddingBottom: spacing.s },
  faded: { opacity: 0.3 },
  bar: {
    width: BAR_WIDTH,
    height: spacing.xs,
    borderRadius: spacing.xs / 2,
    backgroundColor: colors.surfaceLoading,
  },
  header: { height: spacing.xl, justifyContent: 'center' },
  content: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
  veil: { ...StyleSheet.absoluteFill, opacity: 0.6, backgroundColor: colors.surfacePrimaryCard },
}));
