import { BottomSheetScrollView } from '@gorhom/bottom-sheet';
import { type ReactNode, useMemo, useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import {
  type SharedValue,
  useAnimatedReaction,
  useDerivedValue,
  useSharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import {
  DeprecatedDrawerBottomSheet,
  type DrawerBottomSheetProps,
  HANDLE_HEIGHT,
} from './DeprecatedDrawerBottomSheet';
import { DeprecatedDrawerFooter, type DeprecatedDrawerFooterProps } from './DeprecatedDrawerFooter';
import { DeprecatedDrawerHeader, type DeprecatedDrawerHeaderProps } from './DeprecatedDrawerHeader';
import { type DrawerSizeTypes, getSheetHeight, useDrawerHeights } from './sheetHeight';

export interface DrawerPanelProps
  extends Omit<DrawerBottomSheetProps, 'snapPoints'>,
    DeprecatedDrawerHeaderProps,
    DeprecatedDrawerFooterProps {
  /** The drawer is at least this high. */
  size?: DrawerSizeTypes;
  /** Up to this height the drawer grows with its content. */
  overflowSize?: DrawerSizeTypes;
  /** For content that scrolls by itself. */
  noScrollView?: boolean;
  /** Takes the place of the header, also when it is empty. */
  customHeader?: ReactNode;
}

/** What the older drawers look like: a header, content that scrolls only where it doesn't fit, and buttons. */
export default function DrawerPanel(props: DrawerPanelProps) {
  const {
    size = 'medium',
    overflowSize,
    noScrollView = false,
    customHeader,
    children,
    buttons,
    error,
    note,
  } = props;
  const styles = useStyles();
  const { measure, snapPoints, isScrolling } = useSheetHeight(size, overflowSize);

  const content = useMemo(
    () => (
      <View onLayout={measure.content} style={noScrollView ? styles.filling : styles.content}>
        {children}
      </View>
    ),
    [children, noScrollView, measure, styles],
  );
  return (
    <DeprecatedDrawerBottomSheet {...props} snapPoints={snapPoints}>
      <View style={styles.filling}>
        <View onLayout={measure.header}>
          {customHeader === undefined ? <DeprecatedDrawerHeader {...props} /> : customHeader}
        </View>
        {noScrollView ? (
          content
        ) : (
          <BottomSheetScrollView scrollEnabled={isScrolling} keyboardShouldPersistTaps="handled">
            {content}
          </BottomSheetScrollView>
        )}
        <View onLayout={measure.footer} style={styles.footer}>
          <DeprecatedDrawerFooter buttons={buttons} error={error} note={note} />
        </View>
      </View>
    </DeprecatedDrawerBottomSheet>
  );
}

/** Answers a layout handler that keeps the height of its view. */
export const layoutHandlerFactory = (height: SharedValue<number>) => (event: LayoutChangeEvent) => {
  height.value = event.nativeEvent.layout.height;
};

/** Follows the measured parts on the animation thread, so that the sheet moves in the frame in which they change. */
function useSheetHeight(size: DrawerSizeTypes, overflowSize?: DrawerSizeTypes) {
  const { drawerHeight, overflowHeight } = useDrawerHeights(size, overflowSize);
  const header = useSharedValue(0);
  const content = useSharedValue(0);
  const footer = useSharedValue(0);
  const [isScrolling, setScrolling] = useState(true);

  const sheet = useDerivedValue(() =>
    getSheetHeight({
      content: HANDLE_HEIGHT + header.value + content.value + footer.value,
      drawerHeight,
      overflowHeight,
    }),
  );
  const snapPoints = useDerivedValue<(string | number)[]>(() => [sheet.value.height]);
  useAnimatedReaction(
    () => sheet.value.isScrolling,
    (next, previous) => {
      if (next !== previous) scheduleOnRN(setScrolling, next);
    },
  );

  const measure = useMemo(
    () => ({
      header: layoutHandlerFactory(header),
      content: layoutHandlerFactory(content),
      footer: layoutHandlerFactory(footer),
    }),
    [header, content, footer],
  );
  return { measure, snapPoints, isScrolling };
}

const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  filling: { flex: 1 },
  content: { paddingHorizontal: spacing.sm },
  footer: { paddingBottom: safeAreaInsets.bottom + spacing.sm },
}));
