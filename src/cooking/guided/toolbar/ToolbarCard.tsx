import type { ReactNode } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Look {
  /** For a text, not only an icon. */
  isWide?: boolean;
  disabled?: boolean;
  backgroundColor?: ColorName;
  borderColor?: ColorName;
  /** The outline of something that isn't there yet. */
  isDashed?: boolean;
}

interface Props extends Look {
  /** What a screen reader says. */
  label: string;
  children: ReactNode;
  /** Without it the card only shows something. */
  onPress?: () => void;
}

export const CARD_SIZE = 48;
const WIDE = 82;
const ICON_SIZE = 24;

/** One of the round cards in a recipe's toolbar. */
export function ToolbarCard({ label, children, onPress, disabled = false, ...look }: Props) {
  const { card } = useStyles({ ...look, disabled });
  return (
    <PressableOpacity
      aria-label={label}
      role={onPress ? 'button' : 'img'}
      disabled={disabled || !onPress}
      onPress={onPress}
      activeOpacity={0.8}
      style={card}
    >
      {children}
    </PressableOpacity>
  );
}

interface IconCardProps extends Omit<Props, 'children'> {
  icon: AnyIconName;
  color?: ColorName;
}

export const IconCardButton = ({ icon, color = 'text', ...rest }: IconCardProps) => (
  <ToolbarCard {...rest}>
    <DeprecatedIcon name={icon} color={color} size={ICON_SIZE} />
  </ToolbarCard>
);

const useStyles = makeStyles(({ colors }, { isWide, disabled, isDashed, ...look }: Look) => ({
  card: {
    ...(isWide ? { minWidth: WIDE, flexShrink: 1, paddingHorizontal: 12 } : { width: CARD_SIZE }),
    height: CARD_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CARD_SIZE / 2,
    backgroundColor: colors[look.backgroundColor ?? 'bgContent'],
    opacity: disabled ? 0.4 : 1,
    ...border(isDashed ? 1 : 0.5, isDashed ? 'dashed' : 'solid', colors[look.borderColor ?? 'borderPrimary']),
  },
}));
