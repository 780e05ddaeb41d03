import { useState } from 'react';
import type { Insets } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { Springy } from '@/ui/shared/Springy';

interface Props {
  icon: AnyIconName;
  iconColor?: ColorName;
  color: ColorName;
  text: string;
  /** What a screen reader says in place of the text. */
  label: string;
  /** Of an action that can be taken back: whether it was taken. */
  isOn?: boolean;
  /** The icon swings with a press that takes the action. */
  hasSwing?: boolean;
  disabled: boolean;
  onPress: () => void;
  hitSlop?: number | Insets;
}

/** An icon and a text below a comment. */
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
      <Springy film="swing" runs={swings}>
        <DeprecatedIcon name={icon} size={16} color={iconColor} />
      </Springy>
      <Typography variant="caption" color={color}>
        {text}
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  action: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
}));
