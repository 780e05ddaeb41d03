import { memo, type ReactNode, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import { Bubble } from './Bubble';
import type { TipProps } from './Tip';

export interface UnmanagedTooltipProps extends TipProps {
  /** What the bubble points at. */
  children?: ReactNode;
  isVisible?: boolean;
  /** Never shows the bubble. */
  disabled?: boolean;
}

/** A view with a speech bubble beside it. The owner shows and hides the bubble. */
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
