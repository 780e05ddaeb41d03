import { NavigationContainerRefContext, NavigationContext } from '@react-navigation/native';
import { memo, type ReactElement, useContext, useMemo } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { getWordGrowth } from '@/ui/design/controls/titleGrowth';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import type { Theme } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH, Typography } from '@/ui/design/theme/Typography';
import { getHeaderLeft, getHeaderRight, getHeaderTitle, type LeftPart } from './barParts';
import { PLATE_SIZE } from './NavBarButton';
import type { BarPart } from './NavBarHeader';

/** The height below the status bar. */
export const NAV_BAR_HEIGHT = 62;

export interface NavBarProps {
  title?: string;
  /** A text is a button that leaves the screen: `backButton`, `closeButton`, `closeButtonAlt` or an icon's name. */
  leftComponent?: LeftPart;
  /** Takes the place of the title. */
  centerComponent?: ReactElement;
  rightComponent?: BarPart;
  /** What the button that leaves the screen does instead of going back. */
  onBackButtonPress?: () => void;
  isTransparent?: boolean;
  hasBorderBottom?: boolean;
  height?: number;
}

/**
 * The bar at the top of a screen or of a full-screen dialog. The navigation library's own header can't stand in a
 * dialog, which is drawn outside of the navigators.
 */
export const NavBar = memo(function NavBar({
  title = '',
  leftComponent,
  centerComponent,
  rightComponent,
  onBackButtonPress,
  isTransparent = false,
  hasBorderBottom = true,
  height = NAV_BAR_HEIGHT,
}: NavBarProps) {
  const screen = useContext(NavigationContext);
  const container = useContext(NavigationContainerRefContext);
  const drawLeft = useMemo(
    () => getHeaderLeft(leftComponent, onBackButtonPress),
    [leftComponent, onBackButtonPress],
  );
  const drawTitle = useMemo(() => getHeaderTitle(centerComponent), [centerComponent]);
  const drawRight = useMemo(() => getHeaderRight(rightComponent), [rightComponent]);
  const hasSides = Boolean(drawLeft || drawRight);
  // Large texts have no room beside each other.
  const isEnlarged = useHasLargeTexts();
  const isStacked = isEnlarged && Boolean(drawRight && title && !centerComponent);
  const mayTakeRight = isEnlarged && !drawRight;
  const styles = useStyles({ isTransparent, hasBorderBottom, height, hasSides, isStacked, mayTakeRight });

  const { spacing, typography } = useTheme();
  const { width } = useWindowDimensions();
  const side = getSideWidth(spacing, hasSides);
  const room = isStacked ? width : width - side - (mayTakeRight ? spacing.sm : side);
  const growth = Math.min(getWordGrowth(title, typography.title3.regular.fontSize, room), MAX_GROWTH);

  const center = (
    <View pointerEvents="box-none" style={styles.center}>
      {drawTitle?.() ??
        (title ? (
          <Typography
            role="heading"
            aria-level={1}
            variant="title3"
            textAlign="center"
            maxFontSizeMultiplier={growth}
          >
            {title}
          </Typography>
        ) : null)}
    </View>
  );

  return (
    <View pointerEvents={isTransparent ? 'box-none' : 'auto'} style={styles.bar}>
      <View pointerEvents="box-none" style={styles.left}>
        <View pointerEvents="box-none" style={styles.leftPart}>
          {drawLeft?.({ onPress: (screen ?? container)?.goBack })}
        </View>
      </View>
      {isStacked ? null : center}
      <View pointerEvents="box-none" style={styles.right}>
        <View pointerEvents="box-none" style={styles.rightPart}>
          {drawRight?.()}
        </View>
      </View>
      {isStacked ? center : null}
    </View>
  );
});

/** So much more than the title that this is all taken before the title gets a second line. */
const FIRST_TO_SHRINK = 1000;

/** Both sides are at least as wide as a round button, so that the title stands in the middle of the screen. */
const getSideWidth = (spacing: Theme['spacing'], hasSides: boolean) =>
  spacing.sm + (hasSides ? PLATE_SIZE : 0);

interface Look {
  isTransparent: boolean;
  hasBorderBottom: boolean;
  height: number;
  hasSides: boolean;
  isStacked: boolean;
  /** A large title needs the free room beside it more than the middle: else its long words are broken. */
  mayTakeRight: boolean;
}

const useStyles = makeStyles(
  (
    { colors, spacing, safeAreaInsets },
    { isTransparent, hasBorderBottom, height, hasSides, isStacked, mayTakeRight }: Look,
  ) => {
    const side = {
      flexGrow: 1,
      flexDirection: 'row',
      alignItems: 'center',
      // The buttons stay where they are beside a title.
      minHeight: isStacked ? height : 0,
    } as const;
    // A least width of the side itself wouldn't do: what is free is shared out beyond what is in the sides.
    const part = { flexDirection: 'row', alignItems: 'center', minWidth: hasSides ? PLATE_SIZE : 0 } as const;
    return {
      bar: {
        flexDirection: 'row',
        flexWrap: isStacked ? 'wrap' : 'nowrap',
        // A least height: a long title or a large text size makes the bar higher.
        minHeight: safeAreaInsets.top + height,
        paddingTop: safeAreaInsets.top,
        ...(!isTransparent && {
          backgroundColor: colors.surfacePrimaryBackground,
          borderBottomColor: colors.borderPrimary,
          borderBottomWidth: hasBorderBottom ? 0.5 : 0,
        }),
      },
      left: { ...side, justifyContent: 'flex-start', paddingLeft: spacing.sm },
      center: { flexShrink: 1, justifyContent: 'center', width: isStacked ? '100%' : undefined },
      right: {
        ...side,
        justifyContent: 'flex-end',
        paddingRight: spacing.sm,
        ...(mayTakeRight && { minWidth: spacing.sm, flexShrink: FIRST_TO_SHRINK }),
      },
      leftPart: { ...part, justifyContent: 'flex-start' },
      rightPart: { ...part, justifyContent: 'flex-end' },
    };
  },
);
