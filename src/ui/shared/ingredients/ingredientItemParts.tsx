/*
 * Supplies the building blocks of an ingredient row: frames for the whole row, wrappers that can
 * be dimmed, texts and the icon button. Each part takes its look from the single `useStyles` at
 * the end, so spacing and colours follow the theme, and `IngredientItem` only has to arrange the
 * parts.
 */
import type { ReactNode } from 'react';
import { View, type ViewStyle } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';

/**
 * Sets the size of the shortcuts and of the check box, and is the basis for their enlarged touch
 * areas, so all of these change together.
 */
export const ICON_SIZE = 24;
const DISABLED_OPACITY = 0.4;

interface PartProps {
  children?: ReactNode;
}

interface DimmedProps extends PartProps {
  disabled: boolean;
}

/**
 * Gives `false` for an enabled part, which React Native ignores as a style. The three wrappers
 * stand side by side in a row; nested in one another, they would multiply their opacity to 0.4 ×
 * 0.4 = 0.16.
 */
const dim = ({ disabled }: DimmedProps): ViewStyle | false => disabled && { opacity: DISABLED_OPACITY };

export const StyledList = ({ children }: PartProps) => <View style={useStyles().list}>{children}</View>;

export const StyledUnderline = ({ children }: PartProps) => (
  <View style={useStyles().underline}>{children}</View>
);

export const StyledButton = ({ children }: PartProps) => <View style={useStyles().button}>{children}</View>;

export const LeftWrapper = (props: DimmedProps) => <View style={dim(props)}>{props.children}</View>;

export const ContentWrapper = (props: DimmedProps) => (
  <View style={[useStyles().content, dim(props)]}>{props.children}</View>
);

export const IconWrapper = (props: DimmedProps) => (
  <View style={[useStyles().icons, dim(props)]}>{props.children}</View>
);

interface ShortcutProps {
  source: StyledImageProps['source'];
  disabled: boolean;
  onPress?: () => void;
  'aria-label': string;
}

/**
 * `rest` carries `disabled`, `onPress` and the label to the pressable. The label is required
 * because the button shows only a picture.
 */
export const Shortcut = ({ source, ...rest }: ShortcutProps) => (
  <PressableOpacity role="button" hitSlop={getHitSlop(ICON_SIZE)} {...rest}>
    <ThemeImage source={source} width={ICON_SIZE} height={ICON_SIZE} resizeMode="contain" />
  </PressableOpacity>
);

/**
 * The fixed width of 100 makes the ingredients of successive rows start at the same place,
 * whatever the length of the amount.
 */
export const Amount = ({ children }: PartProps) => (
  <Typography variant="body2" color="text" numberOfLines={useLineLimit()(1)} style={useStyles().amount}>
    {children}
  </Typography>
);

export const Ingredient = ({ children }: PartProps) => (
  <Typography variant="body2" color="text">
    {children}
  </Typography>
);

export const UnderlinedAmount = ({ children }: PartProps) => (
  <Typography
    variant="overline"
    color="text"
    textAlign="right"
    numberOfLines={useLineLimit()(1)}
    style={useStyles().underlinedAmount}
  >
    {children}
  </Typography>
);

/**
 * Shares the row 4 to 1 with `UnderlinedAmount`: of 300 points left after padding and gap, it gets
 * 240 and the amount 60. Without an amount, it takes all 300.
 */
export const UnderlinedIngredient = ({ children }: PartProps) => (
  <Typography variant="caption" color="text" style={useStyles().underlinedIngredient}>
    {children}
  </Typography>
);

/**
 * Declared below most of its users, which works because they call it only while rendering, when
 * the module has finished loading.
 */
const useStyles = makeStyles(({ colors, deviceInfo, spacing }) => {
  const row: ViewStyle = {
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: deviceInfo.isSmallMobile ? spacing.m : spacing.sm,
  };
  return {
    list: { ...row, gap: spacing.sm, paddingVertical: spacing.s },
    underline: {
      ...row,
      gap: spacing.s,
      paddingVertical: spacing.s,
      borderBottomWidth: 1,
      borderBottomColor: colors.borderPrimary,
    },
    button: { ...row, minHeight: 56 },
    content: { flex: 1 },
    icons: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    amount: { width: 100 },
    underlinedIngredient: { flex: 4 },
    underlinedAmount: { flex: 1 },
    box: {
      width: ICON_SIZE,
      height: ICON_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 4,
      ...border(1, 'solid', colors.text),
    },
  };
});

export const StyledBox = ({ children }: PartProps) => <View style={useStyles().box}>{children}</View>;
