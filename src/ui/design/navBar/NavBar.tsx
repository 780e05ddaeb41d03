import { NavigationContainerRefContext, NavigationContext } from '@react-navigation/native';
import { memo, type ReactElement, useContext, useMemo } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { getMaxWordScale } from '@/ui/design/controls/titleScale';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import type { Theme } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { getHeaderLeft, getHeaderRight, getHeaderTitle, type NavBarLeftPart } from './barParts';
import { NAV_BAR_BUTTON_SIZE } from './NavBarButton';
import type { NavBarPart } from './NavBarHeader';

/** Height of the bar below the phone's status bar, in points. */
export const NAV_BAR_HEIGHT = 62;

export interface NavBarProps {
  title?: string;
  /**
   * Left side of the bar. A string shows a button that leaves the screen: `backButton`, `closeButton`, `closeButtonAlt`
   * or the name of an icon.
   */
  leftComponent?: NavBarLeftPart;
  /** Content that replaces the title. */
  centerComponent?: ReactElement;
  rightComponent?: NavBarPart;
  /** Called when the user presses the button that leaves the screen. By default, this button goes back. */
  onBackButtonPress?: () => void;
  isTransparent?: boolean;
  hasBorderBottom?: boolean;
  height?: number;
}

/**
 * The bar at the top of a screen or of a full-screen dialog. The navigation library's own header doesn't work in
 * dialogs, because they are outside of the navigators.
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
  const renderLeft = useMemo(
    () => getHeaderLeft(leftComponent, onBackButtonPress),
    [leftComponent, onBackButtonPress],
  );
  const renderTitle = useMemo(() => getHeaderTitle(centerComponent), [centerComponent]);
  const renderRight = useMemo(() => getHeaderRight(rightComponent), [rightComponent]);
  const hasSides = Boolean(renderLeft || renderRight);
  // Enlarged texts don't fit side by side, so the title gets its own line or the free space on the right.
  const isEnlarged = useHasLargeTexts();
  const isStacked = isEnlarged && Boolean(renderRight && title && !centerComponent);
  const mayTakeRight = isEnlarged && !renderRight;
  const styles = useStyles({ isTransparent, hasBorderBottom, height, hasSides, isStacked, mayTakeRight });

  const { spacing, typography } = useTheme();
  const { width } = useWindowDimensions();
  const side = getSideWidth(spacing, hasSides);
  const room = isStacked ? width : width - side - (mayTakeRight ? spacing.sm : side);
  const growth = Math.min(getMaxWordScale(title, typography.title3.regular.fontSize, room), MAX_TEXT_SCALE);

  const center = (
    <View pointerEvents="box-none" style={styles.center}>
      {renderTitle?.() ??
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
          {renderLeft?.({ onPress: (screen ?? container)?.goBack })}
        </View>
      </View>
      {isStacked ? null : center}
      <View pointerEvents="box-none" style={styles.right}>
        <View pointerEvents="box-none" style={styles.rightPart}>
          {renderRight?.()}
        </View>
      </View>
      {isStacked ? center : null}
    </View>
  );
});

/**
 * Shrink factor of the right side. It is so high that the side gives up all its width before the title needs a second
 * line.
 */
const FIRST_TO_SHRINK = 1000;

/**
 * Returns the minimum width of a side. If there are buttons, both sides have space for one, so that the title stays
 * centred.
 */
const getSideWidth = (spacing: Theme['spacing'], hasSides: boolean) =>
  spacing.sm + (hasSides ? NAV_BAR_BUTTON_SIZE : 0);

interface Look {
  isTransparent: boolean;
  hasBorderBottom: boolean;
  height: number;
  hasSides: boolean;
  isStacked: boolean;
  /**
   * Whether the title may use the free space on the right, where it is no longer centred. Otherwise the long words of
   * an enlarged title would be broken.
   */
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
      // Keep the buttons in the same place as in a bar with one line.
      minHeight: isStacked ? height : 0,
    } as const;
    // Set the minimum width on the content, not on the side around it. The title is only centred if the content has the
    // same width on both sides, because each side gets the same share of the free space.
    const part = {
      flexDirection: 'row',
      alignItems: 'center',
      minWidth: hasSides ? NAV_BAR_BUTTON_SIZE : 0,
    } as const;
    return {
      bar: {
        flexDirection: 'row',
        flexWrap: isStacked ? 'wrap' : 'nowrap',
        // Use a minimum height, because a long or enlarged title makes the bar higher.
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
