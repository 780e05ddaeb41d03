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
  /** Minimum height of the drawer. */
  size?: DrawerSizeTypes;
  /** Maximum height, up to which the drawer grows with its content. */
  overflowSize?: DrawerSizeTypes;
  /** Set this if the content scrolls itself. */
  noScrollView?: boolean;
  /** Header that replaces the default one. With `null` there is no header. */
  customHeader?: ReactNode;
}

/** The content of the older drawers: a header, content that scrolls only if it doesn't fit, and buttons. */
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

/** Returns a layout handler that stores the height of its view in `height`. */
export const layoutHandlerFactory = (height: SharedValue<number>) => (event: LayoutChangeEvent) => {
  height.value = event.nativeEvent.layout.height;
};

/** Calculates the height on the UI thread, so that the sheet moves in the same frame in which its parts change. */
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
