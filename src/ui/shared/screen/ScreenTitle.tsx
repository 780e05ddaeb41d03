/*
 * Shows a screen's main heading, with an optional info button that sits inside the heading's text
 * and an optional message below it. Before rendering, it asks for a limit on how far the label may
 * grow with the user's text size, and it takes the button's width into account. The block's
 * minimum height comes from the caller or, failing that, from the kind of device.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useMaxTitleScale } from '@/ui/design/controls/useMaxTitleScale';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { DeviceType } from '@/ui/design/tokens/names';

export interface ScreenTitleRecord {
  label?: string;
  /** Icon after the label, for more information. */
  icon?: AnyIconName;
  /** Colour of the label and the icon. */
  color?: ColorName;
  /**
   * Called by the icon's button, so it has no effect without an icon.
   */
  onInfo?: () => void;
}

interface ScreenTitleProps extends ScreenTitleRecord {
  height?: number;
  /** Message below the title. */
  children?: ReactNode;
}

/**
 * Size of the drawn icon, and part of the width that the label can't use.
 */
const ICON_SIZE = 30;

/** The large title at the top of a screen's content. */
export const ScreenTitle = memo(function ScreenTitle({
  label = '',
  icon,
  color = 'primary',
  onInfo,
  height,
  children,
}: ScreenTitleProps) {
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles({ height });
  const { spacing } = useTheme();
  // The icon shares the line with the label, so its size and the gap before it are passed as taken
  // width. A gap of 8, for instance, would give 30 + 8 = 38. Without an icon nothing is reserved.
  const growth = useMaxTitleScale(label, 'largeTitle', icon ? ICON_SIZE + spacing.s : 0);
  return (
    <View style={styles.block}>
      <Typography
        role="heading"
        variant="h1"
        color={color}
        maxFontSizeMultiplier={growth}
        lineBreakStrategyIOS="standard"
      >
        {label}
        {icon && (
          <DeprecatedIconButton
            iconName={icon}
            accessibilityLabel={`${getAccessibleName('moreInformation')}: ${label}`}
            color={color}
            size={ICON_SIZE}
            onPress={onInfo}
            style={styles.icon}
          />
        )}
      </Typography>
      {children}
    </View>
  );
});

/**
 * Default minimum heights. The record type requires an entry for each device type.
 */
const HEIGHTS: Readonly<Record<DeviceType, number>> = {
  [DeviceType.SMALL]: 96,
  [DeviceType.DEFAULT]: 135,
  [DeviceType.TABLET]: 192,
};

/**
 * A given height wins, even 0, because only null and undefined fall through to the table. A square
 * phone uses the default 135, whatever its device type is.
 */
const useStyles = makeStyles(({ spacing, deviceInfo }, { height }: { height?: number }) => ({
  block: {
    // Use a minimum height, because long titles and large texts need more space.
    minHeight: height ?? HEIGHTS[deviceInfo.isSquarePhone ? DeviceType.DEFAULT : deviceInfo.deviceType],
    justifyContent: 'space-between',
    marginBottom: spacing.s,
    paddingHorizontal: spacing.sm,
  },
  icon: { paddingLeft: spacing.s },
}));
