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
  /** The label. */
  children?: string;
  variant: ButtonVariant;
  size?: ButtonSize;
  leftComponent?: ReactNode;
  rightComponent?: ReactNode;
  disabled?: boolean;
  textTransform?: 'capitalize' | 'uppercase' | 'none';
  /** Shows a veil while pressed instead of dimming. */
  isHighlight?: boolean;
  /** How much of the button the fill covers, from 0 to 100. */
  loadingPercentage?: SharedValue<number>;
}

/** The animation library is big, and few buttons fill up. */
const LoadingFill = lazyView(() => import('./LoadingFill'));

/** Brings the lowest size to a target of 44 points. */
const MINI_HIT_SLOP = 4;

/** The pill-shaped push button. */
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
  // A red button ends or removes something.
  deed = /destructive/i.test(variant) ? children : undefined,
  ...rest
}: ButtonProps) {
  const styles = useStyles({ variant, disabled, size, textTransform, isFilling: !!loadingPercentage });
  const PressableKind = isHighlight ? PressableHighlight : PressableOpacity;
  return (
    <PressableKind
      hitSlop={size === 'mini' ? MINI_HIT_SLOP : undefined}
      {...rest}
      deed={deed}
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
