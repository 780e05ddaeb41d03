/*
 * Placeholder in the rough shape of the feed, which HomeFeed shows while it loads and no failure
 * is known: a greeting, a header with story cards, and two video cards.
 */
import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export const HomeLoader = memo(function HomeLoader() {
  const { deviceWidth, scaledWidth } = useTheme().dimensions;
  // One element is used twice below. Its height follows the device's width, plus a scaled 35.
  const videoCard = (
    <Loader variant={LoaderVariantEnum.FeaturedVideoCard} height={deviceWidth + scaledWidth(35)} />
  );
  return (
    <SkeletonLoader>
      <ScrollView contentContainerStyle={{ paddingBottom: 120 }}>
        <Loader variant={LoaderVariantEnum.Greeting} />
        <Loader variant={LoaderVariantEnum.Header1} />
        <Loader variant={LoaderVariantEnum.StoryCards} />
        <View style={gap} />
        {videoCard}
        <View style={gap} />
        {videoCard}
      </ScrollView>
    </SkeletonLoader>
  );
});

/**
 * Equals the space that HomeFeed leaves below a row that isn't followed by a trailer.
 */
const gap = { height: 48 };
