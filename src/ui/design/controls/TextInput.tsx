import { type ComponentProps, memo, useId } from 'react';
import { TextInput as PlatformInput, View } from 'react-native';
import { getReturnKeyProps, keepKeyboardOpenProps } from '@/platform/keyboard/hideKeyboard';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useFieldFocus } from '@/ui/design/controls/useFieldFocus';
import { useLimitedFieldTextScale } from '@/ui/design/controls/useLimitedFieldTextScale';
import { border } from '@/ui/design/theme/commonStyles';
import { getTypography } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { DeviceType } from '@/ui/design/tokens/names';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

type PlatformInputProps = ComponentProps<typeof PlatformInput>;

export interface TextInputProps extends PlatformInputProps {
  /**
   * Text beside the field, by default above it. It is also the field's accessibility name if `accessibilityLabel` isn't
   * set.
   */
  caption?: string;
  /** Whether the caption and error message are centered below the field. */
  isCaptionBelow?: boolean;
  /** Error message that replaces the caption. An empty string only reserves the line. */
  error?: string;
  /** Marks the text as wrong, without a message. */
  hasError?: boolean;
  /** Whether to show how many characters the text has. By default, only fields with several lines do. */
  showCharacterLimit?: boolean;
  icon?: IconName;
  onPressIcon?: () => void;
  /** Accessibility name of the icon if it can be pressed. */
  iconLabel?: string;
  /** Whether the field only shows a value that is chosen elsewhere. It then has as many lines as the value needs. */
  isChoice?: boolean;
}

export const TextInput = memo(function TextInput({
  caption,
  isCaptionBelow = false,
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
  const focus = useFieldFocus({ onFocus, onBlur });
  const textScaleProps = useLimitedFieldTextScale({ value, placeholder: rest.placeholder, multiline });
  const isWrong = hasError || Boolean(error);
  const messageId = useId();
  // If the caption is the field's accessibility name, don't repeat it here.
  const message = error || (rest.accessibilityLabel ? caption : undefined);
  useAnnounceMessage(error);
  const styles = useStyles({
    isEditable: editable,
    isMultiline: multiline,
    isWrong,
    isFocused: focus.isFocused,
  });

  const captionLine = (caption !== undefined || error !== undefined) && (
    <View style={isCaptionBelow ? styles.captionBelow : styles.captionLine}>
      <Typography
        id={messageId}
        variant="caption1"
        color={error ? 'textDestructionPrimary' : 'textSecondary'}
        textAlign={isCaptionBelow ? 'center' : undefined}
        aria-live="polite"
      >
        {error || caption}
      </Typography>
    </View>
  );

  return (
    <View>
      {!isCaptionBelow && captionLine}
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
            // Read by screen readers on phones. Browsers use `aria-describedby`.
            accessibilityHint={message}
            {...{ 'aria-invalid': isWrong, 'aria-describedby': message ? messageId : undefined }}
            {...textScaleProps}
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
            {...keepKeyboardOpenProps}
          >
            <Icon name={icon} size={24} color={editable ? 'textPrimary' : 'textSecondary'} />
          </PressableBox>
        )}
      </View>
      {isCaptionBelow && captionLine}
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
    captionBelow: { alignItems: 'center', paddingTop: spacing.sm },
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
      // Override the browser's minimum width for text fields, which would push the icon out.
      minWidth: 0,
      // Hide the browser's outline, because the frame around the field shows the focus. The style must be set, too:
      // browsers draw their default outline even with a width of 0.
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
