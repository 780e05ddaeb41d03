/*
 * Draws a header with the name and optional small buttons, and below it one or two setting cards.
 * The component is purely driven by props: texts, icons and handlers come from the caller.
 * `disabled` acts in several places at once, as handlers are removed from the setting cards and
 * the corner button, the mini button gets the flag itself, and a veil is drawn on top.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { Icon, type IconName, type IconProps } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Tag } from '@/ui/design/controls/Tag';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { ButtonCard, type ButtonCardProps } from '@/ui/shared/cards/ButtonCard';

/**
 * `aria-label` should say more than `text`, because a value such as a fan speed doesn't tell what
 * it belongs to.
 */
interface MiniButton extends Pick<ButtonProps, 'isHighlight' | 'aria-label'> {
  text: string;
  iconName?: IconName;
  iconColor?: IconProps['color'];
  variant?: ButtonProps['variant'];
  onPress: () => void;
}

/**
 * Text and icon can be combined. With a text, `accessibilityLabel` is ignored and the text itself
 * names the button.
 */
interface CornerButton {
  text?: string;
  iconName?: IconName;
  /** Label for screen readers if there is no text. */
  accessibilityLabel?: string;
  onPress: () => void;
}

export interface SetupCardProps {
  title: string;
  tag?: string;
  leftCard: ButtonCardProps;
  /**
   * If missing, the left card is the only one in the row.
   */
  rightCard?: ButtonCardProps;
  miniButton?: MiniButton;
  rightCornerButton?: CornerButton;
  /** Dims the card and disables its controls. */
  disabled?: boolean;
  /**
   * Applied after the card's own style, so its values win.
   */
  containerStyle?: ViewStyle;
}

/**
 * Card for one cooking function: its name, two settings and further actions. The settings are stacked if texts are
 * large.
 */
export function SetupCard(props: SetupCardProps) {
  const { title, tag, miniButton, rightCornerButton: corner, disabled = false, containerStyle } = props;
  const styles = useStyles();
  // Large texts switch the settings from a row to a column, because two cards side by side would
  // leave too little width for them.
  const isStacked = useHasLargeTexts();
  // Remove the handler of a disabled card. Otherwise the user could still press it with a keyboard.
  const renderCard = (card: ButtonCardProps) => (
    <ButtonCard {...card} onPress={disabled ? undefined : card.onPress} />
  );
  // The veil has to stay the last child, since later siblings are drawn over earlier ones. The
  // card's hidden overflow cuts it off at the rounded corners.
  return (
    <View style={[styles.card, containerStyle]}>
      <View style={styles.header}>
        <View style={styles.title}>
          <Typography role="heading" aria-level={2} variant="title2" color="textPrimary" style={styles.name}>
            {title}
          </Typography>
          {tag ? <Tag title={tag} size="small" color="surfaceAccent" contentColor="textTertiary" /> : null}
        </View>
        {miniButton && <MiniSetting {...miniButton} disabled={disabled} />}
        {corner && (
          <PressableOpacity
            onPress={disabled ? undefined : corner.onPress}
            accessibilityLabel={corner.text ? undefined : corner.accessibilityLabel}
            hitSlop={getHitSlop(CORNER_ICON_SIZE)}
            style={styles.corner}
          >
            {corner.iconName && <Icon name={corner.iconName} size={CORNER_ICON_SIZE} />}
            {corner.text ? (
              <Typography variant="subheadline" color="textDestructionPrimary">
                {corner.text}
              </Typography>
            ) : null}
          </PressableOpacity>
        )}
      </View>
      <View style={[styles.settings, isStacked && styles.stacked]}>
        {renderCard(props.leftCard)}
        {props.rightCard && renderCard(props.rightCard)}
      </View>
      {disabled && <View style={styles.veil} />}
    </View>
  );
}

/**
 * `button` carries the press handler, the label, the highlight and `disabled` on to `Button`.
 * Unlike the setting cards, the handler stays in place here and `disabled` has to stop the press.
 */
function MiniSetting({
  text,
  iconName,
  iconColor,
  variant = 'quaternary',
  ...button
}: MiniButton & { disabled: boolean }) {
  const styles = useStyles();
  return (
    <Button
      {...button}
      size="mini"
      variant={variant}
      leftComponent={iconName && <Icon name={iconName} color={iconColor} size={24} />}
      style={styles.mini}
    >
      {text}
    </Button>
  );
}

/**
 * Used for the icon and for the touch area around it, so both change together. The constant can be
 * below `SetupCard` because it is read only during rendering, after the module has loaded.
 */
const CORNER_ICON_SIZE = 16;

/**
 * The veil has the card's own background colour at 60% opacity, so the content fades into the
 * card. Another background in `containerStyle` doesn't change the veil's colour.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    gap: spacing.s,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
    overflow: 'hidden',
  },
  header: {
    minHeight: 40,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.sm,
  },
  title: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  name: { flexShrink: 1 },
  mini: { minWidth: 96 },
  corner: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  settings: { flexDirection: 'row', gap: spacing.s },
  stacked: { flexDirection: 'column' },
  veil: { ...StyleSheet.absoluteFill, opacity: 0.6, backgroundColor: colors.surfacePrimaryCard },
}));
