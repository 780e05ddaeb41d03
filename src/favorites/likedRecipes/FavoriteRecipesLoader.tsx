import { memo } from 'react';
import { ScrollView } from 'react-native';
import { Loader, LoaderVariantEnum as Shape } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';

export const FavoriteRecipesLoader = memo(function FavoriteRecipesLoader() {
  return (
    <ScrollView>
      <SkeletonLoader>
        <Loader variant={Shape.Header1} />
        <Loader variant={Shape.MediumCardRow} />
        <Loader variant={Shape.Header1} />
        <Loader variant={Shape.MediumCardRow} />
      </SkeletonLoader>
    </ScrollView>
  );
});
