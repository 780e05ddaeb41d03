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
  /** Space between the keyboard and the focused field, in points. */
  keyboardVerticalOffset?: number;
  /** Whether the container scrolls. Set it to false if the content scrolls itself, for example a list. */
  isScrollable?: boolean;
  /** Message at the top of the content. When it appears, the container scrolls to it. */
  topMessage?: string;
  children?: ReactNode;
}

/** The content of a screen, which stays above the keyboard. It scrolls if it is higher than the screen. */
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
      // The keyboard reduces the height of the layout, so that the buttons at the bottom move above it.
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
