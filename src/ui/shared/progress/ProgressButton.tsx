import { memo, useEffect, useState } from 'react';
import { Animated, Platform, StyleSheet, View } from 'react-native';
import { timing } from '@/ui/design/controls/motion';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import type { ActionKeyProps } from '@/ui/design/controls/presses';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface ProgressButtonProps extends ActionKeyProps {
  /** Progress from 0 to 1. Higher values count as 1. */
  progress?: number;
  /** Colour of the fill. */
  color?: ColorName;
  /** Colour of the button's background, behind the fill. It is shown faintly. */
  secondaryColor?: ColorName;
  /** Duration of the animation to a new value, in ms. */
  animationDuration?: number;
  disabled?: boolean;
  onPress?: () => void;
  children: string;
}

/** A button that a colour fills from the left, to show progress. */
export const ProgressButton = memo(function ProgressButton({
  progress = 0,
  color = 'neutral',
  secondaryColor = 'neutral',
  animationDuration = 200,
  disabled = false,
  actionKey,
  onPress,
  children,
}: ProgressButtonProps) {
  const styles = useStyles({ color, secondaryColor });
  const [width, setWidth] = useState(0);
  const [filled] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (progress > 1) return;
    const movement = timing(filled, {
      toValue: Math.max(0, progress),
      duration: animationDuration,
      useNativeDriver: Platform.OS !== 'web',
    });
    movement.start();
    return () => movement.stop();
  }, [progress, animationDuration, filled]);

  // The fill is as wide as the button and slides into view, because phones can animate a movement natively. The label
  // doesn't move with it.
  const slide = (from: number) => ({
    transform: [{ translateX: filled.interpolate({ inputRange: [0, 1], outputRange: [from, 0] }) }],
  });
  return (
    <PressableOpacity
      disabled={disabled}
      actionKey={actionKey}
      onPress={onPress}
      onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
      style={styles.button}
    >
      <View style={styles.track} />
      <View style={styles.labelArea}>
        <Typography variant="buttonPrimary" color="text" textAlign="center">
          {children}
        </Typography>
      </View>
      {width > 0 && (
        <Animated.View aria-hidden={true} style={[styles.fill, slide(-width)]}>
          <Animated.View style={[styles.labelArea, slide(width)]}>
            <Typography variant="buttonPrimary" color="bgContent" textAlign="center">
              {children}
            </Typography>
          </Animated.View>
        </Animated.View>
      )}
    </PressableOpacity>
  );
});

const TABLET_WIDTH = 364;

const useStyles = makeStyles(
  (
    { colors, deviceInfo, spacing },
    { color, secondaryColor }: { color: ColorName; secondaryColor: ColorName },
  ) => ({
    button: {
      width: deviceInfo.isTablet ? TABLET_WIDTH : '100%',
      alignSelf: 'center',
      overflow: 'hidden',
      borderRadius: 100,
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    track: { ...StyleSheet.absoluteFill, backgroundColor: colors[secondaryColor], opacity: 0.4 },
    fill: {
      ...StyleSheet.absoluteFill,
      overflow: 'hidden',
      borderTopRightRadius: 4,
      borderBottomRightRadius: 4,
      backgroundColor: colors[color],
    },
    labelArea: {
      minHeight: spacing.xl,
      justifyContent: 'center',
      paddingVertical: spacing.s,
      paddingHorizontal: spacing.sm,
    },
  }),
);
