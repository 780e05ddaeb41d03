import { type ComponentProps, memo, useRef } from 'react';
import { Keyboard, Platform, TextInput as PlatformInput, View } from 'react-native';
import { getReturnKeyProps, leavesKeyboard } from '@/platform/keyboard/hideKeyboard';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useFieldGrowth } from '@/ui/design/controls/useFieldGrowth';
import { useFocusMark } from '@/ui/design/controls/useFocusMark';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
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
   * Somebody begins to use the field. In a browser the focus alone doesn't say so: it also passes on its way to what is below.
   */
  onBegin?: () => void;
  /** Turns the field to its error look, and is shown in the caption. */
  error?: string;
  hint?: string;
  /** Keeps room for the error or the hint above the field. */
  hasCaption?: boolean;
  maxCaptionLines?: number;
  icon?: AnyIconName;
  iconSize?: number;
  iconColor?: ColorName;
  onPressIcon?: () => void;
  /** What a screen reader says for the icon, where it can be pressed. */
  iconLabel?: string;
  size?: DeviceType;
  /** Shows the focused look without the focus. */
  isActive?: boolean;
  showCharacterLimit?: boolean;
  borderless?: boolean;
  /** Off: touches go through the field. */
  touchable?: boolean;
  hasPlaceholderColor?: boolean;
  borderColor?: ColorName;
  /** Shows what is chosen elsewhere, on as many lines as it takes. */
  isChoice?: boolean;
}

const isBrowser = Platform.OS === 'web';

/** The older text field. New views take `TextInput`. */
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
  autoCapitalize = 'none',
  onBegin,
  onFocus,
  onBlur,
  onChangeText,
  ...rest
}: TextInputProps) {
  const theme = useDeprecatedTheme();
  const { value, placeholder } = rest;
  const growth = useFieldGrowth({ value, placeholder, multiline }, theme.spacing.sm);
  useSpokenMessage(error);
  const hasBegun = useRef(false);
  function begin() {
    if (!hasBegun.current) onBegin?.();
    hasBegun.current = true;
  }
  const { isFocused, handlers } = useFocusMark({
    onFocus(event) {
      hasBegun.current = false;
      if (!isBrowser) begin();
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
            {...growth}
            autoCapitalize={autoCapitalize}
            blurOnSubmit={true}
            {...getReturnKeyProps()}
            // Where the return key does nothing else, it ends the writing, and what was written is checked.
            onSubmitEditing={Keyboard.dismiss}
            editable={editable}
            multiline={multiline}
            maxLength={maxLength}
            placeholderTextColor={hasPlaceholderColor ? theme.colors[colors.hint] : undefined}
            selectionColor={theme.colors.primary}
            style={styles.field}
            {...handlers}
            {...(isBrowser && { onClick: begin })}
            onChangeText={(text) => {
              begin();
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
            {...leavesKeyboard}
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
