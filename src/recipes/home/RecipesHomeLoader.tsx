/*
 * Draws a fixed column of placeholder rows that doesn't scroll, each row a header above one shape
 * from a constant list. The component has no props, so `memo` keeps a parent's renders from
 * repeating it.
 */
import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import { Loader, LoaderVariantEnum as Shape } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';

/**
 * `CardCarousel` occurs twice, so a shape can't serve as the key of its row.
 */
const sections = [
  Shape.FeaturedVideoCard,
  Shape.IconCardRow,
  Shape.CardCarousel,
  Shape.MediumCardRow,
  Shape.CardCarousel,
  Shape.VideoCardRow,
];

export const RecipesHomeLoader = memo(function RecipesHomeLoader() {
  return (
    <ScrollView scrollEnabled={false}>
      <SkeletonLoader>
        <View style={{ paddingBottom: 120 }}>
          {sections.map((section, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the sections are never reordered
            <View key={index}>
              <Loader variant={Shape.Header1} />
              <Loader variant={section} isFullWidth={section === Shape.IconCardRow} />
            </View>
          ))}
        </View>
      </SkeletonLoader>
    </ScrollView>
  );
});
