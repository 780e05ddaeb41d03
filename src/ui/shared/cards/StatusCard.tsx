/*
 * Draws a row with two groups: icon, title and title icon on the left, text and icon on the right.
 * The left group fills the free width, and both can shrink when the texts are long. The parent
 * supplies all contents and the background colour, and the row can be pressed only if it also
 * supplies `onPress`.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getCardFrame } from './cardFrame';

interface StatusCardProps {
  title?: string;
  titleColor?: ColorName;
  isBoldTitle?: boolean;
  leftIcon?: IconProps;
  /** Icon directly after the title. */
  titleIcon?: IconProps;
  /**
   * An empty string draws no text, but `rightIcon` still appears.
   */
  rightText?: string;
  rightIcon?: IconProps;
  backgroundColor?: ColorName;
  /**
   * Leave it out for a row that only informs: the pressable is then disabled.
   */
  onPress?: () => void;
}

/**
 * Default for all three icons. Each icon's props are spread after it, so a `size` among them wins.
 */
const ICON_SIZE = 16;

/** A row that shows what is currently chosen, such as the probe for a cook. */
export const StatusCard = memo(function StatusCard({
  title,
  titleColor = 'textPrimary',
  isBoldTitle = false,
  leftIcon,
  titleIcon,
  rightText,
  rightIcon,
  backgroundColor = 'surfacePrimaryCard',
  onPress,
}: StatusCardProps) {
  const styles = useStyles({ backgroundColor });
  return (
    <PressableOpacity onPress={onPress} disabled={!onPress} style={styles.card}>
      <View style={styles.left}>
        {leftIcon && <Icon size={ICON_SIZE} {...leftIcon} />}
        <Typography
          variant="headline"
          mode={isBoldTitle ? 'bold' : 'regular'}
          color={titleColor}
          style={titleIcon ? styles.naturalTitle : styles.title}
        >
          {title}
        </Typography>
        {titleIcon && <Icon size={ICON_SIZE} {...titleIcon} />}
      </View>
      <View style={styles.right}>
        {rightText ? (
          <Typography variant="headline" color="textPrimary" style={styles.naturalTitle}>
            {rightText}
          </Typography>
        ) : null}
        {rightIcon && <Icon size={ICON_SIZE} {...rightIcon} />}
      </View>
    </PressableOpacity>
  );
});

/**
 * `title` fills the left group. With a `titleIcon`, `naturalTitle` is used instead: the title is
 * then only as wide as its text, so the icon stands right behind it and not at the far end of the
 * group. It can still shrink, which keeps the icon in the row.
 */
const useStyles = makeStyles((theme, { backgroundColor }: { backgroundColor: ColorName }) => ({
  card: {
    ...getCardFrame(theme, backgroundColor),
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  left: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: theme.spacing.s },
  title: { flex: 1 },
  naturalTitle: { flexShrink: 1 },
  right: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: theme.spacing.s },
}));
