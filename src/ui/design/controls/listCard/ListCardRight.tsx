import { memo } from 'react';
import { View } from 'react-native';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { LIST_CARD_ICON_SIZE } from '@/ui/design/controls/listCard/ListCardIconComponent';
import { PRESSED_OPACITY } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

export interface ListCardRightProps {
  rightIcon?: IconProps;
  /** Icon before `rightIcon`. It can't be pressed. */
  rightIconSecondary?: IconProps;
  onRightIconPress?: () => void;
  /** Accessibility name of `rightIcon` if it can be pressed. */
  rightIconLabel?: string;
}

export const ListCardRight = memo(function ListCardRight({
  rightIcon,
  rightIconSecondary,
  onRightIconPress,
  rightIconLabel,
}: ListCardRightProps) {
  const styles = useStyles();
  const icon = rightIcon && <Icon size={LIST_CARD_ICON_SIZE} {...rightIcon} />;
  return (
    <View style={styles.right}>
      {rightIconSecondary && <Icon size={LIST_CARD_ICON_SIZE} {...rightIconSecondary} />}
      {icon && onRightIconPress ? (
        <PressableOpacity
          onPress={onRightIconPress}
          activeOpacity={PRESSED_OPACITY}
          aria-label={rightIconLabel}
          hitSlop={HIT_SLOP}
        >
          {icon}
        </PressableOpacity>
      ) : (
        icon
      )}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  right: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
}));
