import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import {
  KeyboardAvoidingView,
  KeyboardAwareScrollView,
  type KeyboardAwareScrollViewRef,
} from 'react-native-keyboard-controller';
import { useScrollToMessage } from './useScrollToMessage';

interface KeyboardAwareContainerProps {
  style?: StyleProp<ViewStyle>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  /** The room that stays free above the keyboard. */
  keyboardVerticalOffset?: number;
  /** Off for content that scrolls by itself, as a list does. */
  isScrollable?: boolean;
  /** Stands at the top, and is scrolled to when it comes. */
  topMessage?: string;
  children?: ReactNode;
}

/** The body of a screen, which stays above the keyboard. It scrolls when the screen is too low for it. */
export function KeyboardAwareContainer({
  keyboardVerticalOffset,
  isScrollable = true,
  topMessage,
  style,
  contentContainerStyle,
  children,
}: KeyboardAwareContainerProps) {
  const scrollView = useScrollToMessage<KeyboardAwareScrollViewRef>(topMessage);
  if (!isScrollable) {
    return (
      <KeyboardAvoidingView
        behavior="padding"
        automaticOffset={true}
        keyboardVerticalOffset={keyboardVerticalOffset}
        style={style}
      >
        <View style={contentContainerStyle}>{children}</View>
      </KeyboardAvoidingView>
    );
  }
  return (
    <KeyboardAwareScrollView
      ref={scrollView}
      // The room for the keyboard is part of the layout, so the buttons at the foot move above it.
      mode="layout"
      bottomOffset={keyboardVerticalOffset}
      keyboardShouldPersistTaps="handled"
      style={style}
      contentContainerStyle={contentContainerStyle}
    >
      {children}
    </KeyboardAwareScrollView>
  );
}
