import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/** The shape of the feed while it loads. */
export const HomeLoader = memo(function HomeLoader() {
  const { deviceWidth, scaledWidth } = useTheme().dimensions;
  const film = (
    <Loader variant={LoaderVariantEnum.FeaturedVideoCard} height={deviceWidth + scaledWidth(35)} />
  );
  return (
    <SkeletonLoader>
      <ScrollView contentContainerStyle={{ paddingBottom: 120 }}>
        <Loader variant={LoaderVariantEnum.Greeting} />
        <Loader variant={LoaderVariantEnum.Header1} />
        <Loader variant={LoaderVariantEnum.StoryCards} />
        <View style={gap} />
        {film}
        <View style={gap} />
        {film}
      </ScrollView>
    </SkeletonLoader>
  );
});

const gap = { height: 48 };
