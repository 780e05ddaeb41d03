import { createContext, type ReactNode, useContext, useMemo } from 'react';
import type { Animated } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useLightBandProgress } from './sweep';

interface ShimmerLook {
  base: string;
  /** CSS gradient of the light band that moves over the shapes. Undefined if the user prefers reduced motion. */
  image?: string;
  progress: Animated.Value;
  screenWidth: number;
}

const ShimmerContext = createContext<ShimmerLook | undefined>(undefined);

/** Returns the colours and the light band that the surrounding `Shimmer` provides. Undefined if there is none. */
export const useShimmer = () => useContext(ShimmerContext);

interface ShimmerProps {
  base: string;
  highlight: string;
  children: ReactNode;
}

/** Moves one light band over all placeholder shapes inside. Within another `Shimmer`, the outer one does this. */
export function Shimmer({ base, highlight, children }: ShimmerProps) {
  const outer = useShimmer();
  const isMotionReduced = useReduceMotion();
  const screenWidth = useTheme().dimensions.deviceWidth;
  const progress = useLightBandProgress(!outer && !isMotionReduced);
  const own = useMemo(
    () => ({
      base,
      image: isMotionReduced ? undefined : `linear-gradient(to right, ${base}, ${highlight}, ${base})`,
      progress,
      screenWidth,
    }),
    [base, highlight, isMotionReduced, progress, screenWidth],
  );
  return <ShimmerContext value={outer ?? own}>{children}</ShimmerContext>;
}
