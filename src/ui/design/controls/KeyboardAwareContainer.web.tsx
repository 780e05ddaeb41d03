/*
 * Wraps content in a scroll view, or in a plain view if `isScrollable` is false.
 */
import type { ComponentRef } from 'react';
import { ScrollView, View } from 'react-native';
import type * as OnPhones from './KeyboardAwareContainer';
import { useScrollToMessage } from './useScrollToMessage';

/** The version for browsers, which keep the focused field visible by themselves. */
export const KeyboardAwareContainer: typeof OnPhones.KeyboardAwareContainer = ({
  isScrollable = true,
  topMessage,
  style,
  contentContainerStyle,
  children,
}) => {
  // Called before the branch because hooks must run on every render; only the scroll view receives
  // the ref.
  const scrollView = useScrollToMessage<ComponentRef<typeof ScrollView>>(topMessage);
  // In the plain view, `contentContainerStyle` overrides `style` where both set a property.
  return isScrollable ? (
    <ScrollView
      ref={scrollView}
      keyboardShouldPersistTaps="handled"
      {...{ style, contentContainerStyle, children }}
    />
  ) : (
    <View style={[style, contentContainerStyle]}>{children}</View>
  );
};
