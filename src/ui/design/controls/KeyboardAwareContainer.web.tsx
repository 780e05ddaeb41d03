import { ScrollView, View } from 'react-native';
import type * as OnPhones from './KeyboardAwareContainer';

/** Browsers keep the focused field in view by themselves. */
export const KeyboardAwareContainer: typeof OnPhones.KeyboardAwareContainer = ({
  isScrollable = true,
  style,
  contentContainerStyle,
  children,
}) =>
  isScrollable ? (
    <ScrollView keyboardShouldPersistTaps="handled" {...{ style, contentContainerStyle, children }} />
  ) : (
    <View style={[style, contentContainerStyle]}>{children}</View>
  );
