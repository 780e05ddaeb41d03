import { memo } from 'react';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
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

/** Pictures for the button that leaves the screen. The name only selects the picture, and all buttons do the same. */
const pictures = {
  backButton: { icon: 'backward', isClose: false },
  /** The pictures with `Alt` have a background, for bars above a photo. */
  backButtonAlt: { icon: 'backward', isClose: false, backgroundColor: 'surfacePrimaryCard' },
  closeButton: { icon: 'closeX', isClose: true },
  closeButtonAlt: { icon: 'closeX', isClose: true, backgroundColor: 'surfacePrimaryCard' },
} as const satisfies Record<string, Picture>;

/** A name from `pictures` or, for another picture, the name of an icon. */
export type BackButtonIcon = keyof typeof pictures | IconName;

const getPicture = (icon: BackButtonIcon): Picture =>
  Object.hasOwn(pictures, icon)
    ? pictures[icon as keyof typeof pictures]
    : { icon: icon as IconName, isClose: icon.startsWith('close') };

interface NavBarBackButtonProps {
  icon: BackButtonIcon;
  /** Returns to the previous screen. The bar provides this function. */
  onPress?: () => void;
  /** Called instead of `onPress`. */
  onBackButtonPress?: () => void;
}

export const NavBarBackButton = memo(function NavBarBackButton({
  icon,
  onPress,
  onBackButtonPress,
}: NavBarBackButtonProps) {
  const getAccessibleName = useAccessibilityNames();
  const picture = getPicture(icon);
  const { backgroundColor } = picture;
  const styles = useStyles({ backgroundColor });
  return (
    <PressableOpacity
      accessibilityLabel={picture.isClose ? getAccessibleName('close') : getAccessibleName('back')}
      onPress={onBackButtonPress ?? onPress}
      hitSlop={backgroundColor ? undefined : HIT_SLOP}
      style={backgroundColor && styles.plate}
    >
      <Icon name={picture.icon} />
    </PressableOpacity>
  );
});
