import { memo, type ReactNode, Suspense } from 'react';
import { View } from 'react-native';
import { lazyView } from '@/ui/design/controls/lazyView';
import { useMeasure } from '@/ui/design/controls/useMeasure';
import type { TipProps } from './Tip';

export interface UnmanagedTooltipProps extends TipProps {
  /** What the bubble points at. */
  children?: ReactNode;
  isVisible?: boolean;
  /** Never shows the bubble. */
  disabled?: boolean;
}

/** The bubble brings the animation library. */
export const TipContainer = lazyView(() => import('./TipContainer'));

/** A view with a speech bubble beside it. The owner shows and hides the bubble. */
export const UnmanagedTooltip = memo(function UnmanagedTooltip({
  children,
  isVisible = false,
  disabled = false,
  ...rest
}: UnmanagedTooltipProps) {
  const { ref, measure, measurements } = useMeasure();
  const isShown = isVisible && !disabled;
  return (
    <View ref={ref} collapsable={false} onLayout={measure} style={isShown && { zIndex: 999 }}>
      {isShown && measurements && (
        <Suspense>
          <TipContainer {...rest} wrapperMeasurements={measurements} />
        </Suspense>
      )}
      {children}
    </View>
  );
});
