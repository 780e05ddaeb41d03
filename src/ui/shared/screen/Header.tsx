/*
 * Draws a section title with an optional info button beside it and an optional action at the other
 * end of the row. The chosen type selects the text variants from one table and the vertical space
 * from another, while the remaining look is computed in the styles from the props and the user's
 * text size. The action is a single button whose content is an icon, a text or a custom element,
 * and its accessible name depends on which of these is present.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';

/**
 * The keys are the permitted values of the type prop and also index the insets below, so a new
 * type needs an entry in both tables.
 */
export const typographyType = {
  primary: { title: 'h3', action: 'body2' },
  secondary: { title: 'h6', action: 'buttonSecondary' },
  tertiary: { title: 'subhead1', action: 'overline' },
} as const;

export interface HeaderProps {
  title?: string;
  type?: keyof typeof typographyType;
  color?: ColorName;
  /** Shows an info icon beside the title. */
  hasInfo?: boolean;
  /**
   * Has an effect only together with hasInfo, which decides whether the info button exists.
   */
  onInfoPress?: () => void;
  /**
   * The action appears if there is a text, an icon or an element. A press handler alone shows
   * nothing.
   */
  actionText?: string;
  icon?: AnyIconName;
  /** Replaces the action's text. */
  actionElement?: ReactNode;
  /** Accessibility name of the action, if it has no text or if the text doesn't say enough. */
  actionLabel?: string;
  /**
   * Applies to the icon and the text of the action. A custom actionElement has to bring its own
   * colour.
   */
  actionColor?: ColorName;
  onPressAction?: () => void;
  backColor?: ColorName;
  /** Reduces the space above the title by this distance, which the shadow of the card above already takes up. */
  shadowPadding?: number;
  /** Looks disabled, but its buttons still work. */
  disabled?: boolean;
}

/**
 * Both the drawn size of the icons and the size from which the press areas of the two buttons are
 * derived.
 */
const ICON_SIZE = 16;

/** Older title of a section. Use `TitleHeader` in new views. */
export const Header = memo(function Header({
  title,
  type = 'primary',
  color = 'text',
  hasInfo = false,
  onInfoPress,
  actionText,
  icon,
  actionElement,
  actionLabel,
  actionColor = 'text',
  onPressAction,
  backColor = 'bgContent',
  shadowPadding = 0,
  disabled = false,
}: HeaderProps) {
  const getAccessibleName = useAccessibilityNames();
  const isEnlarged = useHasLargeTexts();
  const styles = useStyles({ type, backColor, shadowPadding, disabled, isEnlarged });
  const variants = typographyType[type];
  // False when an element replaces the text. The button then needs a name, and falls back to the
  // title unless actionLabel is given. With only the text "Edit" this is true, no label is set,
  // and the visible text names the button.
  const hasText = Boolean(actionText) && !actionElement;
  return (
    <View style={styles.header}>
      <View style={styles.titleGroup}>
        <Typography
          role={title ? 'heading' : undefined}
          aria-level={2}
          variant={variants.title}
          color={color}
          style={styles.title}
        >
          {title}
        </Typography>
        {hasInfo && (
          <PressableOpacity
            accessibilityLabel={`${getAccessibleName('moreInformation')}: ${title}`}
            onPress={onInfoPress}
            hitSlop={getHitSlop(ICON_SIZE)}
            style={styles.info}
          >
            <DeprecatedIcon name="infoSquare" size={ICON_SIZE} color="text" />
          </PressableOpacity>
        )}
      </View>
      {(actionElement || actionText || icon) && (
        <PressableOpacity
          accessibilityLabel={actionLabel ?? (hasText ? undefined : title)}
          onPress={onPressAction}
          hitSlop={getHitSlop(ICON_SIZE)}
          style={styles.action}
        >
          {icon && (
            <View style={styles.actionIcon}>
              <DeprecatedIcon name={icon} size={ICON_SIZE} color={actionColor} />
            </View>
          )}
          {actionElement ||
            (hasText && (
              <Typography variant={variants.action} color={actionColor}>
                {actionText}
              </Typography>
            ))}
        </PressableOpacity>
      )}
    </View>
  );
});

/**
 * Vertical space for each type, before shadowPadding is subtracted from the top. For example, a
 * primary header with a shadowPadding of 8 gets 24 - 8 = 16 above and still 16 below.
 */
const insets = {
  primary: { top: 24, bottom: 16 },
  secondary: { top: 32, bottom: 16 },
  tertiary: { top: 0, bottom: 8 },
} as const;

/**
 * These props are required here because the component has already filled in their defaults.
 */
interface Look extends Required<Pick<HeaderProps, 'type' | 'backColor' | 'shadowPadding' | 'disabled'>> {
  isEnlarged: boolean;
}

/**
 * With large texts the action may move to a second line and shrink. Otherwise the row stays on one
 * line, the action keeps its width, and only the title gives way. The disabled state changes
 * nothing but the opacity, which is why presses still arrive.
 */
const useStyles = makeStyles(
  ({ colors, spacing }, { type, backColor, shadowPadding, disabled, isEnlarged }: Look) => ({
    header: {
      width: '100%',
      flexDirection: 'row',
      flexWrap: isEnlarged ? 'wrap' : 'nowrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.s,
      paddingTop: insets[type].top - shadowPadding,
      paddingBottom: insets[type].bottom,
      paddingHorizontal: 16,
      backgroundColor: colors[backColor],
      opacity: disabled ? 0.4 : 1,
    },
    titleGroup: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
    title: { flexShrink: 1 },
    info: { paddingLeft: spacing.xs, paddingBottom: spacing.xs },
    action: { flexDirection: 'row', alignItems: 'center', flexShrink: isEnlarged ? 1 : 0 },
    actionIcon: { marginRight: spacing.xs },
  }),
);
