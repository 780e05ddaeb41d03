/*
 * Shows short videos as a row of cards that scrolls sideways. `FeedHowTos` passes the feed's items
 * to `Howto`, which turns each one into a `HowtoCard` with a picture and a video source. A press
 * sends the card's video source back up to `Howto`, where `open` adds the analytics data of the
 * item and calls `openVideo`.
 */
import { memo } from 'react';
import { FlatList, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { SCREENS } from '@/navigation/screens';
import { getPadding } from '@/ui/design/skeleton/measures';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Header } from '@/ui/shared/screen/Header';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';
import type { VideoOpener } from '../openedVideo';
import { VideoCard } from './VideoCard';

/**
 * A short video about a cooking technique. Items from the GraphQL cache also have a type name, and image and video
 * sources.
 */
interface HowtoItem {
  __typename?: string;
  howto_id?: string | null;
  video_id?: string | null;
  name?: string | null;
  photo?: string | null;
  video?: string | null;
  photoSource?: VideoAddress | null;
  videoSource?: VideoAddress | null;
}

/**
 * Uses the ready-made sources only if the type name and both sources are present. Otherwise it
 * builds both from the plain addresses, so a card never mixes the two kinds. A missing photo
 * becomes an empty address.
 */
function getSources({ __typename, photo, video, photoSource, videoSource }: HowtoItem) {
  if (__typename && photoSource && videoSource) return { photo: photoSource, video: videoSource };
  return { photo: { uri: photo ?? '' }, video: { uri: getVideoUrl({ url: video, resolution: 720 }) } };
}

/**
 * `||` also skips an empty string: with `howto_id` '' and `video_id` 'v1', the id is 'v1'. The
 * result serves as list key and as analytics id, and is '' if both are missing.
 */
const getId = ({ howto_id, video_id }: HowtoItem) => howto_id || video_id || '';

interface HowtoCardProps {
  title: string;
  photo: VideoAddress;
  video: VideoAddress;
  onPress: (video: VideoAddress) => void;
}

/**
 * `VideoCard` only reports a press and doesn't know the video, so the source is added here.
 */
export const HowtoCard = ({ title, photo, video, onPress }: HowtoCardProps) => (
  <VideoCard title={title} photo={photo} onPress={() => onPress(video)} />
);

interface HowtoProps {
  title?: string;
  data?: readonly (HowtoItem | null)[];
  /** Height of the previous card's shadow. The space above the title is reduced by this height. */
  shadowPadding?: number;
  openVideo: VideoOpener;
}

/**
 * The default for `data` covers only undefined. A null item in the list renders no card.
 */
export const Howto = memo(function Howto({ title, data = [], shadowPadding = 0, openVideo }: HowtoProps) {
  const theme = useTheme();
  const inset = getPadding({ theme });
  const open = (howto: HowtoItem, source: VideoAddress) =>
    openVideo({
      source,
      analyticsParams: {
        type: 'howto',
        id: getId(howto),
        name: howto.name ?? '',
        screen_name: SCREENS.HOME_MAIN,
        section_name: 'feed',
        feature_code: 'homepage_feed',
      },
    });
  return (
    <View>
      {title ? (
        <Header title={title} type="secondary" backColor="bgMain" shadowPadding={shadowPadding} />
      ) : null}
      <FlatList
        horizontal={true}
        showsHorizontalScrollIndicator={false}
        data={data}
        keyExtractor={(howto) => (howto && (getId(howto) || howto.name)) || ''}
        initialNumToRender={2}
        maxToRenderPerBatch={2}
        windowSize={2}
        contentContainerStyle={{ paddingHorizontal: inset, gap: inset }}
        renderItem={({ item: howto }) =>
          howto && (
            <Animated.View entering={FadeIn}>
              <HowtoCard
                title={howto.name ?? ''}
                {...getSources(howto)}
                onPress={(video) => open(howto, video)}
              />
            </Animated.View>
          )
        }
      />
    </View>
  );
});

interface Props {
  howtos?: readonly (HowtoItem | null)[] | null;
  openVideo: VideoOpener;
}

/**
 * Without a list the whole section disappears, but an empty list still shows the title.
 */
export const FeedHowTos = memo(function FeedHowTos({ howtos, openVideo }: Props) {
  if (!howtos) return null;
  return <Howto title="TIPS & TRICKS" shadowPadding={36} data={howtos} openVideo={openVideo} />;
});
