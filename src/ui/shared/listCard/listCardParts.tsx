import type { ReactNode } from 'react';
import { View, type ViewStyle } from 'react-native';
import { PressableBox, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { border } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface PartProps {
  children?: ReactNode;
}

interface Look {
  isCenter: boolean;
  color?: ColorName;
  rounded: boolean;
}

const getGap = ({ deviceInfo, spacing }: Theme): number =>
  deviceInfo.isSmallMobile ? spacing.m : spacing.sm;

const getPadding = (theme: Theme, { isCenter }: Look): ViewStyle => ({
  padding: getGap(theme),
  ...(!isCenter && { paddingTop: 0 }),
});

const getBackgroundColor = ({ colors }: Theme, { color }: Look): ViewStyle => ({
  backgroundColor: colors[color ?? 'bgMain'],
});

const getRoundedBorder = ({ colors }: Theme, { rounded }: Look): ViewStyle =>
  rounded ? { ...border(0.5, 'solid', colors.borderPrimary), borderRadius: 16 } : {};

export function StyledList({ isCenter, color, rounded, ...rest }: PressableBoxProps & Look) {
  const theme = useDeprecatedTheme();
  const look = { isCenter, color, rounded };
  const row: ViewStyle = {
    width: '100%',
    flexDirection: 'row',
    justifyContent: 'center',
    ...getPadding(theme, look),
    ...getBackgroundColor(theme, look),
    ...getRoundedBorder(theme, look),
  };
  return <PressableBox {...rest} style={row} />;
}

export const MetaWrapper = ({ children }: PartProps) => (
  <View style={{ marginRight: getGap(useDeprecatedTheme()) }}>{children}</View>
);

export const ContentWrapper = ({ children }: PartProps) => <View style={{ flex: 1 }}>{children}</View>;

export const Title = (props: TypographyProps) => <Typography variant="overline" color="text" {...props} />;

export const Description = ({ children }: PartProps) => <View style={{ marginTop: 2 }}>{children}</View>;

/** Part of a card's description. Parts with an odd index are emphasised. */
export const DescriptionText = ({ index, ...rest }: TypographyProps & { index: number }) => (
  <Typography mode={index % 2 ? 'bold' : 'regular'} color={index % 2 ? 'primary' : 'text'} {...rest} />
);

export const Caption = (props: TypographyProps) => (
  <Typography variant="caption" color="lowEmphasis" {...props} />
);

export const StyledArrowWrapper = ({ children }: PartProps) => (
  <View style={{ alignSelf: 'center', marginLeft: useDeprecatedTheme().spacing.sm }}>{children}</View>
);
