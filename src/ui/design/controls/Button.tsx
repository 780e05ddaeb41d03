import { memo, type ReactNode, Suspense } from 'react';
import { View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import {
  type ButtonSize,
  type ButtonVariant,
  useStyles,
  variantColorMap,
} from '@/ui/design/controls/buttonStyles';
import { lazyView } from '@/ui/design/controls/lazyView';
import { PressableHighlight } from '@/ui/design/controls/PressableHighlight';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { Typography } from '@/ui/design/theme/Typography';

export interface ButtonProps extends Omit<PressableOpacityProps, 'children' | 'disabled'> {
  children?: string;
  variant: ButtonVariant;
  size?: ButtonSize;
  leftComponent?: ReactNode;
  rightComponent?: ReactNode;
  disabled?: boolean;
  textTransform?: 'capitalize' | 'uppercase' | 'none';
  /** Whether a press tints the button instead of dimming it. */
  isHighlight?: boolean;
  /** Progress of the button's action, from 0 to 100. It is shown as a fill. */
  loadingPercentage?: SharedValue<number>;
}

/** Loaded separately, because few buttons show progress and the animation library is big. */
const LoadingFill = lazyView(() => import('./LoadingFill'));

/** Margin on each side that enlarges the touch area of the smallest button to 44 points. */
const MINI_HIT_SLOP = 4;

export const Button = memo(function Button({
  children,
  variant,
  size = 'default',
  leftComponent,
  rightComponent,
  disabled = false,
  style,
  textTransform = 'capitalize',
  isHighlight = false,
  loadingPercentage,
  // Red buttons end or remove something, so they have an `actionKey` by default. It makes them ignore more accidental
  // presses.
  actionKey = /destructive/i.test(variant) ? children : undefined,
  ...rest
}: ButtonProps) {
  const styles = useStyles({ variant, disabled, size, textTransform, isFilling: !!loadingPercentage });
  const PressableKind = isHighlight ? PressableHighlight : PressableOpacity;
  return (
    <PressableKind
      hitSlop={size === 'mini' ? MINI_HIT_SLOP : undefined}
      {...rest}
      actionKey={actionKey}
      disabled={disabled}
      style={[styles.root, style]}
    >
      {loadingPercentage ? (
        <Suspense>
          <LoadingFill percentage={loadingPercentage} style={styles.overlay} />
        </Suspense>
      ) : (
        <View style={styles.overlay} />
      )}
      <View style={styles.contentWrapper}>
        {leftComponent}
        {children ? (
          <Typography
            variant={size === 'mini' ? 'subheadline' : 'body'}
            mode="medium"
            color={variantColorMap[variant].textColor}
            style={styles.text}
          >
            {children}
          </Typography>
        ) : null}
        {rightComponent}
      </View>
    </PressableKind>
  );
});
