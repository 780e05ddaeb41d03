import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { IconCard, type IconCardProps } from '@/ui/shared/cards/IconCard';

interface ListItemResultsProps extends IconCardProps {
  title?: string;
  subtitle?: string;
  titleIcon?: IconProps;
  rightIcon?: IconProps;
  /** Replaces the texts. */
  centerComponent?: ReactNode;
  onPress?: () => void;
  /** Called when the right icon is pressed. By default, this counts as a press on the row. */
  onRightIconPress?: () => void;
  /** Accessibility name of the right icon, if it can be pressed. */
  rightIconLabel?: string;
}

export const ListItemResults = memo(function ListItemResults({
  title,
  subtitle,
  icon,
  image,
  titleIcon,
  rightIcon,
  centerComponent,
  isFavorite,
  onPress,
  onRightIconPress,
  rightIconLabel = title,
}: ListItemResultsProps) {
  const styles = useStyles();
  const box = { onPress, hasControls: Boolean(rightIcon && onRightIconPress) };
  return (
    <PressableBox {...box} style={styles.row}>
      <IconCard icon={icon} image={image} isFavorite={isFavorite} />
      <BoxCaption box={box} style={styles.centre}>
        {centerComponent ?? (
          <>
            <View style={styles.title}>
              <Typography color="textPrimary" style={styles.shrink}>
                {title}
              </Typography>
              {titleIcon && <Icon {...titleIcon} size={16} />}
            </View>
            {subtitle ? (
              <Typography variant="subheadline" color="textSecondary">
                {subtitle}
              </Typography>
            ) : null}
          </>
        )}
      </BoxCaption>
      {rightIcon && onRightIconPress ? (
        <PressableOpacity
          aria-label={rightIconLabel}
          activeOpacity={PRESSED_OPACITY}
          hitSlop={HIT_SLOP}
          onPress={onRightIconPress}
        >
          <Icon {...rightIcon} />
        </PressableOpacity>
      ) : (
        rightIcon && <Icon {...rightIcon} />
      )}
    </PressableBox>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  row: { minHeight: spacing.massive, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  centre: { flex: 1 },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  shrink: { flexShrink: 1 },
}));
