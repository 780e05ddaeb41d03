/*
 * Sets up a gallery named 'feed' with two views, one of recipe rows and one of film rows. Both go
 * through `Feed`, which draws the rows with the real `FeedComponent`, inside a test store, a
 * dialog stage and a navigator with a single screen. The network state in the store is cellular
 * without a generation, which `FeedTrailer` treats as slow, so its card shows the picture and
 * loads no video.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { View } from 'react-native';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import type { HomeFeedComponent, Story } from '@/cloud/graphql/documents/homeFeedTypes';
import { DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { FeaturedVideoCard } from '@/ui/shared/video/FeaturedVideoCard';
import { FeedComponent } from './FeedComponent';
import { cacheHomeRecipe, createHomeRecipe, picture } from './testing';

const Stack = createNativeStackNavigator();
const press = () => undefined;

const profile = { user_id: '1', username: 'Torvel Kitchen', display_picture: null, pictureSource: picture };
/**
 * The long name and the five-digit number of likes need more room in the card than short values
 * would. `as never` turns off the type check for the profiles.
 */
const stew = createHomeRecipe('stew', {
  name: 'Beef Stew with Red Wine and Roasted Vegetables',
  total_likes: 12_500,
  profiles: [{ profile_recipe_id: 'a', profile }] as never,
});
// The trailer row takes only the id from its `recipe` and reads the other fields from the cache.
// Without this line it would have no video address to go by, and it draws nothing without one.
cacheHomeRecipe(stew);

/**
 * The name is also the id, which the row of stories uses as the key of a card, so stories in the
 * same row need different names.
 */
const createStory = (name: string): Story => ({
  story_id: name,
  name,
  recipes: [],
  image: picture.uri,
  imageSource: picture,
  recommendation_id: null,
});

/** Renders rows of the feed. With `hasTeaser`, a video card that other pages use follows below them. */
function Feed({ rows, hasTeaser = false }: { rows: unknown[]; hasTeaser?: boolean }) {
  // The initializer runs once for each mounted `Feed`, so a new render keeps the store and its
  // state.
  const [{ store }] = useState(() =>
    startTestStore({ state: { Network: { netInfo: { type: 'cellular' } as never } } }),
  );
  const { colors } = useTheme();
  // A row gets its position as `order`, and rows at odd positions are muted. In both views this is
  // the second row: the trailer at 1 is muted, while the stories at 0 and the trending recipes at
  // 2 are not.
  const draw = () => (
    <View style={{ flex: 1, gap: 48, backgroundColor: colors.bgMain }}>
      {rows.map((row, order) => (
        <FeedComponent
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows are never reordered
          key={order}
          component={{ order, ...(row as object) } as HomeFeedComponent}
          muted={order % 2 > 0}
          onMute={press}
          openVideo={press}
        />
      ))}
      {hasTeaser && (
        <FeaturedVideoCard
          variant="teaser"
          coverImage={picture}
          title="A Look at What the Oven Can Do"
          subtitle="Torvel MiniOven"
          profile={profile}
          liked={true}
          likedAmount={3}
          onPress={press}
        />
      )}
    </View>
  );
  return (
    <DialogStage store={store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="HomeMain">{draw}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </DialogStage>
  );
}

// As wide as a phone but much taller, so that several rows are in sight at once.
beforeEach(() => page.viewport(390, 1700));

// The teaser card is added only to the films. `__typename` tells the kinds of rows apart, and the
// remaining fields are the data of that kind. The how-tos use their name as the id too, so the
// names have to differ.
testGallery({
  name: 'feed',
  views: {
    recipes: (
      <Feed
        rows={[
          {
            __typename: 'StoryComponent',
            stories: [createStory('Weeknight Winners')],
          },
          { __typename: 'TrailerComponent', recipe: stew },
          { __typename: 'TrendingComponent', trending: ['soup', 'pie'].map((id) => createHomeRecipe(id)) },
        ]}
      />
    ),
    films: (
      <Feed
        hasTeaser={true}
        rows={[
          {
            __typename: 'HowtosComponent',
            howtos: ['Brown Meat Without Boiling It', 'Find the Thickest Part'].map((name) => ({
              video_id: name,
              name,
              photo: picture.uri,
              video: null,
            })),
          },
          {
            __typename: 'KitchenInsightComponent',
            kitchen_insight: { name: 'Why the Oven Must Be Hot First', videoSource: { uri: '' } },
          },
        ]}
      />
    ),
  },
});
