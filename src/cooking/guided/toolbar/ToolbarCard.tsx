/*
 * Base for the toolbar's cards: a rounded pressable whose look is derived from a few style props,
 * and a variant that fills it with a single icon. Props for the look pass through to the style
 * hook, while label and handler go to the pressable. A card without a handler is announced as an
 * image, not as a button.
 */
import type { ReactNode } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

interface CardStyleProps {
  /** Whether to leave room for a text, not only for an icon. */
  isWide?: boolean;
  /**
   * Dims the card and blocks presses. A card that merely lacks `onPress` isn't dimmed.
   */
  disabled?: boolean;
  backgroundColor?: ColorName;
  borderColor?: ColorName;
  /**
   * A dashed border is drawn with a width of 1, a solid one with 0.5.
   */
  isDashed?: boolean;
}

interface Props extends CardStyleProps {
  /** Text for screen readers. */
  label: string;
  children: ReactNode;
  /** If undefined, the card can't be pressed. */
  onPress?: () => void;
}

/**
 * Height of every card and width of the narrow ones. With half of it as radius, a narrow card is a
 * circle: 48 wide, radius 24.
 */
export const CARD_SIZE = 48;
/**
 * Minimum width of a wide card, which grows with its text.
 */
const WIDE = 82;
const ICON_SIZE = 24;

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

/**
 * `color` applies to the icon alone; the border and background are set through the remaining
 * props.
 */
export const IconCardButton = ({ icon, color = 'text', ...rest }: IconCardProps) => (
  <ToolbarCard {...rest}>
    <DeprecatedIcon name={icon} color={color} size={ICON_SIZE} />
  </ToolbarCard>
);

const useStyles = makeStyles(({ colors }, { isWide, disabled, isDashed, ...look }: CardStyleProps) => ({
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
