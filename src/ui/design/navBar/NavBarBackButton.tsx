import { memo } from 'react';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { useStyles } from './NavBarButton';

interface Picture {
  icon: IconName;
  isClose: boolean;
  backgroundColor?: ColorName;
}

/** The keywords choose only the picture: all of them leave the screen in the same way. */
const pictures = {
  backButton: { icon: 'backward', isClose: false },
  /** Over a picture. */
  backButtonAlt: { icon: 'backward', isClose: false, backgroundColor: 'surfacePrimaryCard' },
  closeButton: { icon: 'closeX', isClose: true },
  closeButtonAlt: { icon: 'closeX', isClose: true, backgroundColor: 'surfacePrimaryCard' },
} as const satisfies Record<string, Picture>;

/** A keyword or, for another picture, an icon. */
export type BackButtonIcon = keyof typeof pictures | IconName;

const getPicture = (icon: BackButtonIcon): Picture =>
  Object.hasOwn(pictures, icon)
    ? pictures[icon as keyof typeof pictures]
    : { icon: icon as IconName, isClose: icon.startsWith('close') };

interface NavBarBackButtonProps {
  icon: BackButtonIcon;
  /** Goes back one screen; the bar supplies it. */
  onPress?: () => void;
  /** Takes the place of going back. */
  onBackButtonPress?: () => void;
}

export const NavBarBackButton = memo(function NavBarBackButton({
  icon,
  onPress,
  onBackButtonPress,
}: NavBarBackButtonProps) {
  const speak = useSpokenNames();
  const picture = getPicture(icon);
  const { backgroundColor } = picture;
  const styles = useStyles({ backgroundColor });
  return (
    <PressableOpacity
      accessibilityLabel={picture.isClose ? speak('close') : speak('back')}
      onPress={onBackButtonPress ?? onPress}
      hitSlop={backgroundColor ? undefined : HIT_SLOP}
      style={backgroundColor && styles.plate}
    >
      <Icon name={picture.icon} />
    </PressableOpacity>
  );
});
