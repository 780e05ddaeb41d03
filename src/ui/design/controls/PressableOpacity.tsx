import { type ComponentProps, memo } from 'react';
import { type Insets, Platform, Pressable, type StyleProp, View, type ViewStyle } from 'react-native';

export interface PressableOpacityProps extends Omit<ComponentProps<typeof Pressable>, 'style'> {
  style?: StyleProp<ViewStyle>;
  /** The opacity while pressed; 1 shows no feedback. */
  activeOpacity?: number;
}

const PRESSED_OPACITY = 0.6;

/** A pressable area that dims while it is pressed. */
export const PressableOpacity = memo(function PressableOpacity({
  activeOpacity = PRESSED_OPACITY,
  style,
  ...rest
}: PressableOpacityProps) {
  return (
    <PressableArea
      {...rest}
      style={({ pressed }) => [style, pressed && activeOpacity < 1 && { opacity: activeOpacity }]}
    />
  );
});

/** What the pressables have in common: they say that they are buttons exactly while a press does something. */
export function PressableArea({ children, hitSlop, ...rest }: ComponentProps<typeof Pressable>) {
  const isPressable = Boolean(rest.onPress || rest.onLongPress);
  return (
    <Pressable
      role={isPressable ? 'button' : undefined}
      accessible={isPressable}
      focusable={isPressable && !rest.disabled}
      // Browsers stop at everything that isn't told otherwise.
      tabIndex={isPressable && rest.focusable !== false ? undefined : -1}
      hitSlop={hitSlop}
      {...pressWithSpace(rest)}
      {...rest}
    >
      {(state) => (
        <>
          {Platform.OS === 'web' && hitSlop ? <TouchMargin hitSlop={hitSlop} /> : null}
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  );
}

/** Browsers press a button with the space key by themselves; what is chosen or switched needs to be told. */
function pressWithSpace({ role, disabled, onPress }: ComponentProps<typeof Pressable>): object | undefined {
  const isChoice = role === 'radio' || role === 'checkbox' || role === 'switch' || role === 'tab';
  if (Platform.OS !== 'web' || !isChoice || disabled || !onPress) return undefined;
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== ' ') return;
    event.preventDefault();
    onPress(event as never);
  };
  return { onKeyDown };
}

/** Browsers know no touch margin: an invisible view that reaches out of the control does the same. */
function TouchMargin({ hitSlop }: { hitSlop: number | Insets }) {
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof hitSlop === 'number'
    ? { top: hitSlop, right: hitSlop, bottom: hitSlop, left: hitSlop }
    : hitSlop;
  return <View style={{ position: 'absolute', top: -top, right: -right, bottom: -bottom, left: -left }} />;
}
