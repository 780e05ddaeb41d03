import { createContext, type ReactNode, useContext, useMemo } from 'react';
import type { Animated } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useSweep } from './sweep';

interface ShimmerLook {
  base: string;
  /** The band that moves over it; none where the user asked for less motion. */
  image?: string;
  progress: Animated.Value;
  screenWidth: number;
}

const ShimmerContext = createContext<ShimmerLook | undefined>(undefined);

/** How the shapes are drawn. Every shape is inside of a `Shimmer`. */
export const useShimmer = () => useContext(ShimmerContext);

interface ShimmerProps {
  base: string;
  highlight: string;
  children: ReactNode;
}

/** Lets one band of light run over all shapes below it. Inside of another one it leaves that to the outer one. */
export function Shimmer({ base, highlight, children }: ShimmerProps) {
  const outer = useShimmer();
  const isStill = useReduceMotion();
  const screenWidth = useTheme().dimensions.deviceWidth;
  const progress = useSweep(!outer && !isStill);
  const own = useMemo(
    () => ({
      base,
      image: isStill ? undefined : `linear-gradient(to right, ${base}, ${highlight}, ${base})`,
      progress,
      screenWidth,
    }),
    [base, highlight, isStill, progress, screenWidth],
  );
  return <ShimmerContext value={outer ?? own}>{children}</ShimmerContext>;
}
