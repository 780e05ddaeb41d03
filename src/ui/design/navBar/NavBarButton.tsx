/*
 * Shows one button of the bar as an icon or a text. If both are given, the icon wins and the text
 * isn't rendered. The back button shares `useStyles`, and the bar uses the button size to reserve
 * room at its sides, so changes to either reach beyond this component.
 */
import { memo } from 'react';
import { BadgedIcon } from '@/ui/design/controls/FallbackIcon';
import type { IconName } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

interface Look {
  color?: ColorName;
  /** Size of the icon. */
  size?: number;
  /** Colour of a round background behind the icon. By default there is none. */
  backgroundColor?: ColorName;
  /**
   * Passed to the icon only, like `size`, so a button with a text ignores it.
   */
  hasBadge?: boolean;
  onPress?: () => void;
}

/** A button shows either an icon or a text. An icon needs an accessibility name. */
export type NavBarButtonProps = Look &
  (
    | { icon: IconName; accessibilityLabel: string; text?: string }
    | { icon?: undefined; accessibilityLabel?: string; text: string }
  );

export const NavBarButton = memo(function NavBarButton({
  icon,
  text,
  color,
  size,
  backgroundColor,
  hasBadge,
  onPress,
  accessibilityLabel,
}: NavBarButtonProps) {
  const styles = useStyles({ backgroundColor });
  return (
    <PressableBox
      onPress={onPress}
      hitSlop={backgroundColor ? undefined : HIT_SLOP}
      accessibilityLabel={accessibilityLabel}
      style={icon && backgroundColor && styles.plate}
    >
      {icon ? (
        <BadgedIcon name={icon} color={color} size={size} hasBadge={hasBadge} />
      ) : (
        <Typography variant="title3" mode="medium" color={color}>
          {text}
        </Typography>
      )}
    </PressableBox>
  );
});

/**
 * Side of the square behind an icon, in points. The bar also uses it as the minimum width of both
 * sides, so a larger value leaves less room for the title.
 */
export const NAV_BAR_BUTTON_SIZE = 48;

/**
 * The radius exceeds half of the size, 24, which makes the plate round.
 */
export const useStyles = makeStyles(({ colors }, { backgroundColor }: { backgroundColor?: ColorName }) => ({
  plate: {
    width: NAV_BAR_BUTTON_SIZE,
    height: NAV_BAR_BUTTON_SIZE,
    borderRadius: 100,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: backgroundColor && colors[backgroundColor],
  },
}));
