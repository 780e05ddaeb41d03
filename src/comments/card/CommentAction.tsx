import { useState } from 'react';
import type { Insets } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { PressAnimation } from '@/ui/shared/PressAnimation';

interface Props {
  icon: AnyIconName;
  iconColor?: ColorName;
  color: ColorName;
  text: string;
  /** Name for screen readers, in place of the text. */
  label: string;
  /** State of an action that can be switched on and off, such as a like. Undefined for other actions. */
  isOn?: boolean;
  /** Whether the icon swings when the action is turned on. */
  hasSwing?: boolean;
  disabled: boolean;
  onPress: () => void;
  hitSlop?: number | Insets;
}

/** Button below a comment, with an icon and a text. */
export function CommentAction({
  icon,
  color,
  iconColor = color,
  text,
  label,
  isOn,
  hasSwing = false,
  disabled,
  onPress,
  hitSlop,
}: Props) {
  const styles = useStyles();
  const [swings, setSwings] = useState(0);
  function press() {
    if (hasSwing && !isOn) setSwings(swings + 1);
    onPress();
  }
  return (
    <PressableOpacity
      {...(isOn !== undefined && { role: 'switch', 'aria-checked': isOn })}
      aria-label={label}
      disabled={disabled}
      onPress={press}
      hitSlop={hitSlop}
      style={styles.action}
    >
      <PressAnimation animation="swing" playCount={swings}>
        <DeprecatedIcon name={icon} size={16} color={iconColor} />
      </PressAnimation>
      <Typography variant="caption" color={color}>
        {text}
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  action: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
}));
