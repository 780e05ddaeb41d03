import { useMemo } from 'react';
import type { DeprecatedIllustrationName } from '@/assets/illustrations/illustrationImages';
import { ONBOARDING_CONTENT, type ProgressEnum } from '@/base/catalogue/onboardingContent';
import type { ScreenName } from '@/navigation/screens';
import type { GifName } from '@/ui/shared/gif/gifs';

interface StoredContent {
  progress?: readonly ProgressEnum[];
  /** Progress for an appliance that was set up before. */
  reconnectProgress?: readonly ProgressEnum[];
  illustration?: DeprecatedIllustrationName;
  gif?: GifName;
  /** Whether the title has an icon that opens an explanation. */
  hasInfo?: boolean;
}

export interface OnboardingScreenContent extends StoredContent {
  totalStep: number;
}

interface Place {
  /** Name of the route, or of a view that replaces it. */
  screenLocation: ScreenName;
  deviceCategory?: string;
  isReconnect?: boolean;
}

const table: Partial<Record<string, Partial<Record<string, StoredContent>>>> = ONBOARDING_CONTENT;

/**
 * Returns what an onboarding screen shows for the appliance's category. Empty for categories with their own screens.
 */
export function getScreenContent({
  screenLocation,
  deviceCategory = '',
  isReconnect = false,
}: Place): OnboardingScreenContent {
  const stored = table[screenLocation]?.[deviceCategory] ?? {};
  const progress = (isReconnect && stored.reconnectProgress) || stored.progress;
  return { ...stored, progress, totalStep: progress?.length ?? 0 };
}

export function useScreenContent({ screenLocation, deviceCategory, isReconnect }: Place) {
  return useMemo(
    () => getScreenContent({ screenLocation, deviceCategory, isReconnect }),
    [screenLocation, deviceCategory, isReconnect],
  );
}
