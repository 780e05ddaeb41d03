import { type ComponentProps, memo, useId } from 'react';
import { TextInput as PlatformInput, View } from 'react-native';
import { getReturnKeyProps, leavesKeyboard } from '@/platform/keyboard/hideKeyboard';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useFieldGrowth } from '@/ui/design/controls/useFieldGrowth';
import { useFocusMark } from '@/ui/design/controls/useFocusMark';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { border } from '@/ui/design/theme/commonStyles';
import { getTypography } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { DeviceType } from '@/ui/design/tokens/names';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

type PlatformInputProps = ComponentProps<typeof PlatformInput>;

export interface TextInputProps extends PlatformInputProps {
  /** A hint above the field. Without a name of its own the field takes it for screen readers. */
  caption?: string;
  /** Takes the place of the caption. An empty text keeps the line free for it. */
  error?: string;
  /** The error look without a message. */
  hasError?: boolean;
  /** By default only a field of several lines counts its characters. */
  showCharacterLimit?: boolean;
  icon?: IconName;
  onPressIcon?: () => void;
  /** What a screen reader says for the icon, where it can be pressed. */
  iconLabel?: string;
  /** Shows what is chosen elsewhere, on as many lines as it takes. */
  isChoice?: boolean;
}

/** The text field. */
export const TextInput = memo(function TextInput({
  caption,
  error,
  hasError = false,
  showCharacterLimit,
  icon,
  onPressIcon,
  iconLabel,
  isChoice = false,
  editable = true,
  multiline = false,
  maxLength = 500,
  autoCapitalize = 'none',
  value,
  onFocus,
  onBlur,
  ...rest
}: TextInputProps) {
  const { colors } = useTheme();
  const focus = useFocusMark({ onFocus, onBlur });
  const growth = useFieldGrowth({ value, placeholder: rest.placeholder, multiline });
  const isWrong = hasError || Boolean(error);
  const messageId = useId();
  // A caption that is the field's name needn't be said twice.
  const message = error || (rest.accessibilityLabel ? caption : undefined);
  useSpokenMessage(error);
  const styles = useStyles({
    isEditable: editable,
    isMultiline: multiline,
    isWrong,
    isFocused: focus.isFocused,
  });

  return (
    <View>
      {(caption !== undefined || error !== undefined) && (
        <View style={styles.captionLine}>
          <Typography
            id={messageId}
            variant="caption1"
            color={error ? 'textDestructionPrimary' : 'textSecondary'}
            aria-live="polite"
          >
            {error || caption}
          </Typography>
        </View>
      )}
      <View style={styles.row}>
        {isChoice ? (
          <Typography
            aria-hidden={true}
            color={value ? 'textPrimary' : 'textSecondary'}
            style={styles.choice}
          >
            {value || rest.placeholder}
          </Typography>
        ) : (
          <PlatformInput
            accessibilityLabel={caption || rest.placeholder}
            // For phones; browsers tie the message to the field by its id.
            accessibilityHint={message}
            {...{ 'aria-invalid': isWrong, 'aria-describedby': message ? messageId : undefined }}
            {...growth}
            value={value}
            autoCapitalize={autoCapitalize}
            editable={editable}
            multiline={multiline}
            maxLength={maxLength}
            selectionColor={colors.textAccent}
            placeholderTextColor={colors.textSecondary}
            style={styles.field}
            {...getReturnKeyProps()}
            {...focus.handlers}
            {...rest}
          />
        )}
        {icon && (
          <PressableBox
            accessibilityLabel={onPressIcon && iconLabel}
            onPress={onPressIcon}
            hitSlop={HIT_SLOP}
            {...leavesKeyboard}
          >
            <Icon name={icon} size={24} color={editable ? 'textPrimary' : 'textSecondary'} />
          </PressableBox>
        )}
      </View>
      {(showCharacterLimit ?? multiline) && (
        <Typography variant="caption" textAlign="right" style={styles.counter}>
          {`${value?.length ?? 0}/${maxLength}`}
        </Typography>
      )}
    </View>
  );
});

const HEIGHT = 48;
const MULTILINE_HEIGHT = 150;
const { lineHeight: _, ...font } = getTypography(DeviceType.DEFAULT).body.regular;
const CAPTION_HEIGHT = getTypography(DeviceType.DEFAULT).caption1.regular.lineHeight;

interface Look {
  isEditable: boolean;
  isMultiline: boolean;
  isWrong: boolean;
  isFocused: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { isEditable, isMultiline, isWrong, isFocused }: Look) => {
  let borderColor = isFocused ? colors.borderAccent : colors.borderPrimary;
  if (isWrong) borderColor = colors.borderDestructivePrimary;
  let textColor = isWrong ? colors.textDestructionPrimary : colors.textPrimary;
  if (!isEditable) textColor = colors.textSecondary;
  return {
    captionLine: { minHeight: CAPTION_HEIGHT, paddingLeft: spacing.sm },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: isMultiline ? MULTILINE_HEIGHT : HEIGHT,
      paddingHorizontal: spacing.sm,
      backgroundColor: colors.surfacePrimaryCard,
      borderRadius: isMultiline ? spacing.radiiCornerRadius : HEIGHT / 2,
      ...border(0.5, 'solid', borderColor),
    },
    field: {
      ...font,
      flex: 1,
      // Browsers give a field a width of its own, which would push the icon out.
      minWidth: 0,
      // The frame around it shows the focus. Browsers draw their own kind of outline whatever its width is.
      outlineStyle: 'solid',
      outlineWidth: 0,
      minHeight: isMultiline ? MULTILINE_HEIGHT - spacing.sm : HEIGHT,
      color: textColor,
      textAlignVertical: isMultiline ? 'top' : 'center',
    },
    choice: { flex: 1, paddingVertical: spacing.s },
    counter: { paddingTop: spacing.s, color: isWrong ? colors.textDestructionPrimary : colors.textSecondary },
  };
});
