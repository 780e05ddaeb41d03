import { type ComponentProps, memo, useRef } from 'react';
import { Keyboard, Platform, TextInput as PlatformInput, View } from 'react-native';
import { getReturnKeyProps, keepKeyboardOpenProps } from '@/platform/keyboard/hideKeyboard';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useFieldFocus } from '@/ui/design/controls/useFieldFocus';
import { useLimitedFieldTextScale } from '@/ui/design/controls/useLimitedFieldTextScale';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { DeviceType } from '@/ui/design/tokens/names';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { type AnyIconName, DeprecatedIcon } from './DeprecatedIcon';
import { getInputColors, getInputStyles } from './textInputStyles';
import { useDeprecatedTheme } from './useDeprecatedTheme';

/** @public */
export { CAPTION_LINE_HEIGHT } from './textInputStyles';

type PlatformInputProps = ComponentProps<typeof PlatformInput>;

export interface TextInputProps extends PlatformInputProps {
  /**
   * Called when the user starts to use the field. In browsers, this is a press or a change of the text. The focus alone
   * doesn't count, because users also move it through the field to reach the next one.
   */
  onEditStart?: () => void;
  /** Error message above the field. The field also gets the colours of an error. */
  error?: string;
  hint?: string;
  /** Whether to reserve space above the field for the error or the hint. */
  hasCaption?: boolean;
  maxCaptionLines?: number;
  icon?: AnyIconName;
  iconSize?: number;
  iconColor?: ColorName;
  onPressIcon?: () => void;
  /** Accessibility name of the icon if it can be pressed. */
  iconLabel?: string;
  size?: DeviceType;
  /** Whether the field looks as if it had the focus. */
  isActive?: boolean;
  showCharacterLimit?: boolean;
  borderless?: boolean;
  /** If false, touches go through the field to the view below. */
  touchable?: boolean;
  hasPlaceholderColor?: boolean;
  borderColor?: ColorName;
  /** Whether the field only shows a value that is chosen elsewhere. It then has as many lines as the value needs. */
  isChoice?: boolean;
  /** Whether the field begins with one line and grows with its text, up to about five lines. */
  canGrow?: boolean;
}

const isBrowser = Platform.OS === 'web';

/** Phones adapt the height of such a field to its text. Browsers need `fieldSizing` for that. */
const growing: object = { minHeight: 0, maxHeight: 128, fieldSizing: 'content' };

/** The older text field. New views use `TextInput`. */
export const DeprecatedTextInput = memo(function DeprecatedTextInput({
  error,
  hint,
  hasCaption = false,
  maxCaptionLines = 1,
  icon,
  iconSize = 17,
  iconColor = 'neutral',
  onPressIcon,
  iconLabel,
  size = deprecatedVars.deviceType,
  isActive = false,
  editable = true,
  multiline = false,
  showCharacterLimit = false,
  maxLength = 500,
  borderless = false,
  touchable = true,
  hasPlaceholderColor = true,
  borderColor = 'text',
  isChoice = false,
  canGrow = false,
  autoCapitalize = 'none',
  onEditStart,
  onFocus,
  onBlur,
  onChangeText,
  ...rest
}: TextInputProps) {
  const theme = useDeprecatedTheme();
  const { value, placeholder } = rest;
  const textScaleProps = useLimitedFieldTextScale(
    { value, placeholder, multiline: multiline || canGrow },
    theme.spacing.sm,
  );
  useAnnounceMessage(error);
  const hasStartedEditing = useRef(false);
  function startEditing() {
    if (!hasStartedEditing.current) onEditStart?.();
    hasStartedEditing.current = true;
  }
  const { isFocused, handlers } = useFieldFocus({
    onFocus(event) {
      hasStartedEditing.current = false;
      if (!isBrowser) startEditing();
      onFocus?.(event);
    },
    onBlur,
  });
  const colors = getInputColors({
    isEditable: editable,
    isWrong: Boolean(error),
    isFocused: isFocused || isActive,
    borderColor,
  });
  const styles = getInputStyles(theme, { colors, size, multiline, borderless, maxCaptionLines });
  const pointerEvents = touchable ? 'auto' : 'none';

  return (
    <View pointerEvents={pointerEvents}>
      {hasCaption && (
        <View style={styles.caption}>
          <Typography variant="caption" color={colors.hint} aria-live="polite">
            {error || hint}
          </Typography>
        </View>
      )}
      <View style={styles.box}>
        {isChoice ? (
          <Typography aria-hidden={true} color={rest.value ? colors.text : colors.hint} style={styles.choice}>
            {rest.value || rest.placeholder}
          </Typography>
        ) : (
          <PlatformInput
            accessibilityLabel={hint || rest.placeholder}
            {...{ 'aria-invalid': Boolean(error) }}
            {...textScaleProps}
            autoCapitalize={autoCapitalize}
            blurOnSubmit={true}
            {...getReturnKeyProps()}
            // By default, the return key closes the keyboard. The field then loses the focus, which starts the check of
            // its text.
            onSubmitEditing={Keyboard.dismiss}
            editable={editable}
            multiline={multiline || canGrow}
            maxLength={maxLength}
            placeholderTextColor={hasPlaceholderColor ? theme.colors[colors.hint] : undefined}
            selectionColor={theme.colors.primary}
            style={[styles.field, canGrow && growing]}
            {...handlers}
            {...(isBrowser && { onClick: startEditing })}
            onChangeText={(text) => {
              startEditing();
              onChangeText?.(text);
            }}
            {...rest}
          />
        )}
        {icon && (
          <PressableBox
            onPress={onPressIcon}
            accessibilityLabel={onPressIcon && iconLabel}
            hitSlop={getHitSlop(iconSize)}
            {...keepKeyboardOpenProps}
            style={styles.icon}
          >
            <DeprecatedIcon name={icon} size={iconSize} color={iconColor} />
          </PressableBox>
        )}
      </View>
      {(multiline || showCharacterLimit) && (
        <Typography variant="caption" textAlign="right" color={colors.hint} style={styles.count}>
          {`${rest.value?.length ?? 0}/${maxLength}`}
        </Typography>
      )}
    </View>
  );
});
