import type { ComponentProps, ReactNode } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';

interface PartProps {
  children?: ReactNode;
}

export const fillParentStyle = StyleSheet.absoluteFill;

export const Wrapper = ({ children }: PartProps) => <View style={{ width: '100%' }}>{children}</View>;

export function TitleWrapper(props: PressableOpacityProps) {
  const { spacing } = useDeprecatedTheme();
  const style = {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: spacing.sm,
  } as const;
  return <PressableOpacity {...props} activeOpacity={1} style={style} />;
}

export function MetaWrapper({ children }: PartProps) {
  const { deviceInfo, spacing } = useDeprecatedTheme();
  return <View style={{ marginRight: deviceInfo.isSmallMobile ? spacing.m : spacing.sm }}>{children}</View>;
}

export function Title(props: TypographyProps) {
  const { ml } = useDeprecatedTheme().spacing;
  return <Typography color="text" {...props} style={{ flex: 1, marginRight: ml }} />;
}

export const Collapsible = ({ style, ...rest }: ComponentProps<typeof Animated.View>) => (
  <Animated.View {...rest} style={[{ overflow: 'hidden' }, style]} />
);

interface BodyWrapperProps extends PartProps {
  isShown: boolean;
  onHeight: (height: number) => void;
}

/** Body of a section. Stays at the lower edge of its frame, so that it slides down into view when the frame grows. */
export const BodyWrapper = ({ isShown, onHeight, children }: BodyWrapperProps) => (
  <View
    collapsable={false}
    onLayout={({ nativeEvent }) => {
      // Ignore the height of a hidden body, which is 0. The next opening needs the previous height.
      if (isShown) onHeight(nativeEvent.layout.height);
    }}
    style={{ position: 'absolute', bottom: 0, width: '100%', display: isShown ? 'flex' : 'none' }}
  >
    {children}
  </View>
);
