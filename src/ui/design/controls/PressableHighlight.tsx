import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressableArea, type PressableProps } from '@/ui/design/controls/PressableOpacity';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

interface PressableHighlightProps extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
}

/** A pressable area with a tint above its content while pressed. */
export const PressableHighlight = memo(function PressableHighlight({
  style,
  children,
  ...rest
}: PressableHighlightProps) {
  const { colors } = useTheme();
  return (
    <PressableArea {...rest} style={[{ overflow: 'hidden' }, style]}>
      {(state) => (
        <>
          {typeof children === 'function' ? children(state) : children}
          {state.pressed && (
            <View
              pointerEvents="none"
              style={[StyleSheet.absoluteFill, { backgroundColor: colors.surfaceLoading50 }]}
            />
          )}
        </>
      )}
    </PressableArea>
  );
});
