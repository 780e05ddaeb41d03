/*
 * Lays out a section title in a row with something at its right, and an optional description
 * below. The right side is the caller's own component if there is one, otherwise a button built
 * from a text, an icon or both, otherwise nothing. The styles depend only on whether the caller
 * wants horizontal padding.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';

interface TitleHeaderProps {
  /**
   * Also names the action for screen readers if the action has neither a text nor a label of its
   * own.
   */
  title?: string;
  /** Text below the title. */
  description?: string;
  /** Replaces the action. */
  rightComponent?: ReactNode;
  /**
   * When set, it is the action's accessible name, and actionLabel is ignored.
   */
  actionText?: string;
  actionIcon?: IconProps;
  /** Accessibility name of an action without a text. */
  actionLabel?: string;
  /**
   * Doesn't make the action appear by itself. That takes a text or an icon.
   */
  actionOnPress?: () => void;
  /**
   * Leave it false where the surrounding view already provides the space at the sides.
   */
  hasPadding?: boolean;
}

/**
 * Height from which the press area around the action is derived.
 */
const ACTION_HEIGHT = 17;

/** The title of a section. */
export const TitleHeader = memo(function TitleHeader({
  title,
  description,
  rightComponent,
  actionText,
  actionIcon,
  actionLabel = title,
  actionOnPress,
  hasPadding = false,
}: TitleHeaderProps) {
  const styles = useStyles({ hasPadding });
  // Only the title is limited, starting from one line. The description may take as many lines as
  // it needs.
  const lines = useLineLimit();
  // The conversion matters for an empty actionText without an icon: the expression below then
  // yields false, which renders nothing, and not a bare string inside a View.
  const hasAction = Boolean(actionText || actionIcon);
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <Typography
          role="heading"
          aria-level={2}
          variant="title3"
          color="textPrimary"
          numberOfLines={lines(1)}
          style={styles.title}
        >
          {title}
        </Typography>
        {rightComponent ||
          (hasAction && (
            <PressableOpacity
              accessibilityLabel={actionText ? undefined : actionLabel}
              onPress={actionOnPress}
              hitSlop={getHitSlop(ACTION_HEIGHT)}
              style={styles.action}
            >
              {actionText ? (
                <Typography variant="footnote" color="primary">
                  {actionText}
                </Typography>
              ) : null}
              {actionIcon && <Icon {...actionIcon} />}
            </PressableOpacity>
          ))}
      </View>
      {description ? (
        <Typography variant="footnote" color="textSecondary">
          {description}
        </Typography>
      ) : null}
    </View>
  );
});

/**
 * The height is a minimum, so a description or enlarged text can make the block taller. The title
 * is allowed to shrink so that a long one doesn't push the action out of the row.
 */
const useStyles = makeStyles(({ spacing }, { hasPadding }: { hasPadding: boolean }) => ({
  block: {
    minHeight: 64,
    justifyContent: 'center',
    gap: spacing.xs,
    paddingHorizontal: hasPadding ? spacing.sm : 0,
  },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { flexShrink: 1 },
  action: { flexDirection: 'row', alignItems: 'center', gap: spacing.s, paddingLeft: spacing.s },
}));
