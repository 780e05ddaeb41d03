/*
 * Lists how-to videos in sections and plays one at a time in full screen. The sections come from
 * the Help slice and are requested while there are none. The `open` state decides what plays: a
 * pressed card, the video of a link or the button of the prompt sets it, and closing the player
 * clears it. If the player reports that it was refused, a dialog offers the same video again, so
 * that the user's press can start it.
 */
import { Suspense, useEffect, useState } from 'react';
import { SectionList, View } from 'react-native';
import { whenIdle } from '@/base/whenIdle';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { createSectionList } from '@/help/service/createSectionList';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useSlice } from '@/state/access/hooks';
import type { AboutVideo, HelpSection } from '@/state/help/types';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FeaturedVideoCard } from '@/ui/shared/video/FeaturedVideoCard';
import { FullScreenVideo } from '@/ui/shared/video/lazyVideos';
import { getSectionVideoItemById } from './findVideo';

const FETCH_DELAY_MS = 500;
const RESOLUTION = 720;
/**
 * One shared array, so that `sections` stays the same object while there is no data. A new `[]` at
 * each render would also rerun the effect that looks for the linked video.
 */
const NONE: readonly HelpSection[] = [];

/** Returns a video's data for the player. */
const toPlay = ({ about_video_id: id = '', title: name = '', video }: AboutVideo, section_name?: string) => ({
  source: { uri: getVideoUrl({ url: video, resolution: RESOLUTION }) },
  analyticsParams: { type: 'howto', id, name, section_name, screen_name: SCREENS.ABOUT_VIDEOS },
});

interface Props {
  /** `videoId` is the id of the video to play at once, if a link has opened the page. */
  route: { params?: { videoId?: string } };
}

/** Lists how-to videos. */
export function AboutVideos({ route }: Props) {
  const videoId = route.params?.videoId;
  const { t } = useTranslation('screens', { keyPrefix: 'aboutVideos' });
  const styles = useStyles();
  const { sliceState, sliceActions } = useSlice('Help');
  const { getAboutVideos } = sliceActions;
  const request = sliceState.aboutVideosState;
  const sections = request.data ?? NONE;
  // The video in the player, already in the form of the player's props, which are spread into it
  // below. Undefined means that the player is closed.
  const [open, setOpen] = useState<ReturnType<typeof toPlay>>();

  const own = useCloseDialogWithView();
  /** Asks the user to start a video that a link has opened. Browsers only allow full screen after a press. */
  function showPlayPrompt(video: typeof open) {
    // The button uses the video that was passed in, not the current `open`. It therefore still
    // works if the player has been closed and `open` cleared in the meantime.
    own(
      modalPortal.show('InfoModal', {
        size: 'small',
        title: video?.analyticsParams.name,
        description: t('filmReady'),
        buttons: [
          { text: t('notNow'), closeOnPress: true },
          { text: t('watch'), color: 'primary', closeOnPress: true, onPress: () => setOpen(video) },
        ],
      }),
    );
  }

  // An empty list counts as missing too, so the page asks again when it is next opened. As a
  // boolean, the value doesn't restart the timer below when one empty list replaces another.
  const isMissing = sections.length === 0;
  useEffect(() => {
    if (!isMissing) return;
    const timer = setTimeout(getAboutVideos, FETCH_DELAY_MS);
    // Leaving the page within the 500 ms cancels the request before it is made. The same happens
    // if sections arrive in that time.
    return () => clearTimeout(timer);
  }, [isMissing, getAboutVideos]);

  useEffect(() => {
    // Sections that aren't loaded yet contain no match. The effect depends on `sections`, so it
    // looks again once they arrive.
    const found = videoId ? getSectionVideoItemById(sections, videoId) : undefined;
    // The result of `whenIdle` is returned as the effect's cleanup. If no video was found, the
    // effect returns undefined and opens nothing.
    return found && whenIdle(() => setOpen(toPlay(found.item, found.section.title)));
  }, [videoId, sections]);

  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      isScrollable={false}
    >
      <FetchDataWrapper fetchState={request} load={getAboutVideos} LoaderComponent={<AboutVideosLoader />}>
        <SectionList
          sections={createSectionList(sections, 'videos')}
          keyExtractor={({ about_video_id }, index) => about_video_id || String(index)}
          stickySectionHeadersEnabled={false}
          contentContainerStyle={styles.list}
          ItemSeparatorComponent={Gap}
          renderSectionHeader={({ section }) => (
            <Header title={section.title?.toUpperCase()} type="secondary" backColor="bgMain" />
          )}
          renderItem={({ item, section }) => (
            <FeaturedVideoCard
              coverImage={{ uri: resizedImageUrl({ imageUrl: item.photo }) }}
              title={item.title}
              subtitle={item.subtitle}
              onPress={() => setOpen(toPlay(item, section.title))}
            />
          )}
        />
        <Suspense>
          <FullScreenVideo
            isOpen={Boolean(open)}
            {...open}
            onClose={() => setOpen(undefined)}
            onRefused={() => showPlayPrompt(open)}
          />
        </Suspense>
      </FetchDataWrapper>
    </ViewWrapper>
  );
}

/**
 * The height comes from a hook, so the separator has to be a component and can't be a fixed
 * element.
 */
const Gap = () => <View style={useStyles().gap} />;

/**
 * Imitates two sections with one video each, in the order of the real list: heading, then card.
 */
const AboutVideosLoader = () => (
  <SkeletonLoader>
    <Loader variant="header1" />
    <Loader variant="featuredVideoCard" />
    <Loader variant="header1" />
    <Loader variant="featuredVideoCard" />
  </SkeletonLoader>
);

/**
 * The bottom inset is added to the normal spacing, so that the last card can be scrolled clear of
 * the system's area at the edge of the screen. With an inset of 0, only the spacing remains.
 */
const useStyles = makeStyles(({ spacing, safeAreaInsets }) => ({
  gap: { height: spacing.sm },
  list: { paddingBottom: safeAreaInsets.bottom + spacing.sm },
}));
