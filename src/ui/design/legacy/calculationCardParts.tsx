import type { ImageSource } from 'expo-image';
import type { ReactNode } from 'react';
import { View, type ViewStyle } from 'react-native';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { getHeight, getWidth } from '@/ui/design/skeleton/measures';
import { border } from '@/ui/design/theme/commonStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedIcon } from './DeprecatedIcon';
import { useDeprecatedTheme } from './useDeprecatedTheme';

/*
 * This file contains the parts of a saved cook's card. The placeholder `calculationCardRow` has the same size as this
 * card.
 */

interface PartProps {
  children?: ReactNode;
}

const ICON_SIZE = 16;
const row: ViewStyle = { flexDirection: 'row', alignItems: 'center' };

interface WrapperProps extends PressableOpacityProps {
  isFullWidth?: boolean;
}

export function Wrapper({ isFullWidth, style, ...rest }: WrapperProps) {
  const { colors, spacing } = useDeprecatedTheme();
  const theme = useTheme();
  const frame: ViewStyle = {
    ...row,
    width: getWidth({ isFullWidth }, theme),
    minHeight: getHeight(theme),
    paddingHorizontal: spacing.sm,
    // Keep a margin for enlarged texts, which fill the whole height of the card.
    paddingVertical: spacing.s,
    borderRadius: 16,
    backgroundColor: colors.bgContent,
    ...border(0.5, 'solid', colors.borderPrimary),
  };
  return <PressableOpacity activeOpacity={0.8} {...rest} style={[frame, style]} />;
}

export const IconWrapper = ({ children }: PartProps) => (
  <View style={{ paddingRight: useDeprecatedTheme().spacing.sm }}>{children}</View>
);

export const ContentWrapper = ({ children }: PartProps) => <View style={{ flex: 1 }}>{children}</View>;

/** With enlarged texts, the parts are below each other instead of side by side. */
export const BottomContentWrapper = ({ children }: PartProps) => (
  <View style={{ ...(!useHasLargeTexts() && row), paddingTop: useDeprecatedTheme().spacing.s }}>
    {children}
  </View>
);

export const LeftBottomWrapper = ({ children }: PartProps) => (
  <View style={{ ...row, paddingRight: useDeprecatedTheme().spacing.s }}>{children}</View>
);

export const DeviceWrapper = ({ children }: PartProps) => (
  <View style={[row, !useHasLargeTexts() && { flex: 1 }]}>{children}</View>
);

export const BottomText = ({ children }: PartProps) => (
  <Typography
    variant="caption"
    color="lowEmphasis"
    numberOfLines={useLineLimit()(1)}
    style={{ flexShrink: 1, paddingLeft: useDeprecatedTheme().spacing.xs }}
  >
    {children}
  </Typography>
);

export const TimeIcon = () => <DeprecatedIcon name="time" size={ICON_SIZE} color="lowEmphasis" />;
export const TempIcon = () => <DeprecatedIcon name="temperature" size={ICON_SIZE} color="lowEmphasis" />;

export const DeviceIcon = ({ source }: { source?: ImageSource | string | number }) => (
  <StyledImage source={source} width={ICON_SIZE} height={ICON_SIZE} color="lowEmphasis" />
);
