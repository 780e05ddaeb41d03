import type { ComponentProps } from 'react';
import { View, type ViewProps } from 'react-native';
import { PressableHighlight } from '@/ui/design/controls/PressableHighlight';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import type { ActionKeyProps } from '@/ui/design/controls/presses';

/** Opacity of cards and rows while pressed. */
export const PRESSED_OPACITY = 0.8;

const pressables = { opacity: PressableOpacity, highlight: PressableHighlight } as const;

const forTouchesOnly = { role: undefined, accessible: false, focusable: false, tabIndex: -1 } as const;

export interface PressableBoxProps extends ComponentProps<typeof View>, ActionKeyProps {
  onPress?: () => void;
  disabled?: boolean;
  activeOpacity?: number;
  pressableType?: keyof typeof pressables;
  /**
   * Whether the box contains other controls. A button around them would hide them from screen readers and break them in
   * browsers. So the box then only handles touches, and the `BoxCaption` inside it is the button for screen readers.
   */
  hasControls?: boolean;
}

/** The frame of a card or a row. Without `onPress`, the frame is a plain view. */
export function PressableBox({
  onPress,
  disabled = false,
  activeOpacity = PRESSED_OPACITY,
  pressableType = 'opacity',
  hasControls = false,
  actionKey,
  ...rest
}: PressableBoxProps) {
  if (!onPress) return <View {...rest} />;

  const Pressable = pressables[pressableType];
  const feedback = { actionKey, ...(pressableType === 'opacity' && { activeOpacity }) };
  if (!hasControls) return <Pressable {...feedback} {...rest} onPress={onPress} disabled={disabled} />;
  // Don't pass `disabled`: it would also disable the controls inside.
  return <Pressable {...feedback} {...rest} {...forTouchesOnly} onPress={disabled ? undefined : onPress} />;
}

interface BoxCaptionProps extends ViewProps {
  /** Properties of the `PressableBox` that contains this caption. */
  box: Pick<PressableBoxProps, 'onPress' | 'disabled' | 'hasControls'>;
}

/** The texts of a `PressableBox`. If the box contains other controls, the texts are its button for screen readers. */
export function BoxCaption({ box, ...rest }: BoxCaptionProps) {
  if (!box.hasControls || !box.onPress) return <View {...rest} />;
  return (
    <PressableOpacity
      {...rest}
      onPress={box.onPress}
      disabled={box.disabled}
      activeOpacity={PRESSED_OPACITY}
    />
  );
}
