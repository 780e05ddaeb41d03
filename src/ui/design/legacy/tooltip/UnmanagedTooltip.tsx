import { memo, type ReactNode, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import { Bubble } from './Bubble';
import type { TipProps } from './Tip';

export interface UnmanagedTooltipProps extends TipProps {
  /** The content that the bubble points at. */
  children?: ReactNode;
  isVisible?: boolean;
  /** Whether the bubble is never shown. */
  disabled?: boolean;
}

/** A view with a speech bubble beside it. The owner shows and hides the bubble with `isVisible`. */
export const UnmanagedTooltip = memo(function UnmanagedTooltip({
  children,
  isVisible = false,
  disabled = false,
  ...rest
}: UnmanagedTooltipProps) {
  const target = useRef<ViewInstance>(null);
  return (
    <>
      <View ref={target} collapsable={false}>
        {children}
      </View>
      {isVisible && !disabled && <Bubble target={target} {...rest} />}
    </>
  );
});
