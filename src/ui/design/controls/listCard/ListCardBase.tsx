import { memo, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { PressableBox, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { SpacingName } from '@/ui/design/tokens/spacing';

export interface ListCardBaseProps
  extends Pick<PressableBoxProps, 'onPress' | 'hasControls' | 'pressableType'> {
  children?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  borderColor?: ColorName;
  paddingVertical?: SpacingName;
}

export const ListCardBase = memo(function ListCardBase({
  children,
  containerStyle,
  borderColor = 'borderPrimary',
  paddingVertical = 'm',
  ...rest
}: ListCardBaseProps) {
  const styles = useStyles({ borderColor, paddingVertical });
  return (
    <PressableBox {...rest} style={[styles.card, containerStyle]}>
      {children}
    </PressableBox>
  );
});

type Look = Required<Pick<ListCardBaseProps, 'borderColor' | 'paddingVertical'>>;

const useStyles = makeStyles(({ colors, spacing }, { borderColor, paddingVertical }: Look) => ({
  card: {
    width: '100%',
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing[paddingVertical],
    backgroundColor: colors.surfacePrimaryCard,
    borderRadius: spacing.radiiCornerRadius,
    ...border(0.5, 'solid', colors[borderColor]),
  },
}));
