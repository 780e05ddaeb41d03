/*
 * Shows one skeleton sample for each loader variant, followed by the section list loader.
 */
import { View } from 'react-native';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { SectionListLoader } from '@/ui/shared/lists/SectionListLoader';
import type { LibraryEntry } from './componentsArray';

/**
 * Extra props by variant. For a variant without an entry the lookup gives undefined, and spreading
 * undefined in JSX adds no props.
 */
const needed: Record<string, object> = { tagsRow: { tagSizes: [80, 120, 60, 100] } };

/**
 * Variants come from the enum object, so a new one appears here by itself; add an entry above if
 * it needs more props.
 */
export const loaderSamples: readonly LibraryEntry[] = [
  ...Object.values(LoaderVariantEnum).map(
    (variant): LibraryEntry => [
      variant,
      <SkeletonLoader key={variant}>
        <View style={{ overflow: 'hidden' }}>
          <Loader variant={variant} {...needed[variant]} />
        </View>
      </SkeletonLoader>,
    ],
  ),
  [
    'SectionListLoader',
    <View key="list" style={{ height: 300 }}>
      <SectionListLoader />
    </View>,
  ],
];
