import { memo, type ReactNode } from 'react';
import type { FeatureFlagName } from '@/state/featureFlags/slice';
import { useFlag } from '@/state/featureFlags/useFlag';

interface FeatureProps {
  name: FeatureFlagName;
  children?: ReactNode;
  /** Shown while the flag is off. */
  fallback?: ReactNode;
}

export const Feature = memo(function Feature({ name, children, fallback }: FeatureProps) {
  return useFlag(name) ? children : fallback;
});
