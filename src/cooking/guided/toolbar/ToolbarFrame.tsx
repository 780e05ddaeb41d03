import type { ReactNode } from 'react';
import { View } from 'react-native';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';

/** How far above the page's middle the toolbar begins. */
const RISE = { phone: 4, tablet: 8 };
export const TOOLBAR_HEIGHTS = { phone: 72, tablet: 80 };
const TABLET_WIDTH = 464;

/**
 * Toolbar across the middle of a guided page. It contains a row of round cards, or one card that takes the whole width.
 */
export function ToolbarFrame({ children }: { children: ReactNode }) {
  const styles = useToolbarStyles();
  return (
    <View style={styles.place}>
      <Tooltip id={TooltipIdEnum.GuidedCookingToolBar}>
        <View role="toolbar" style={styles.bar}>
          {children}
        </View>
      </Tooltip>
    </View>
  );
}

/** Returns the toolbar's styles, which the toolbar of recipe documents uses, too. */
export const useToolbarStyles = () => useStyles({ middle: useDimensions().deviceHeight / 2 });

const useStyles = makeStyles(
  ({ colors, deviceInfo, dimensions, spacing }, { middle }: { middle: number }) => {
    const screen = deviceInfo.isTablet ? 'tablet' : 'phone';
    return {
      place: {
        position: 'absolute',
        top: middle - RISE[screen],
        right: 0,
        left: 0,
        alignItems: 'center',
        pointerEvents: 'box-none',
      },
      bar: {
        width: deviceInfo.isTablet ? TABLET_WIDTH : dimensions.deviceWidth - 2 * spacing.sm,
        height: TOOLBAR_HEIGHTS[screen],
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-evenly',
        borderRadius: 5,
        backgroundColor: colors.bgContent,
        ...border(0.5, 'solid', colors.borderPrimary),
      },
    };
  },
);
