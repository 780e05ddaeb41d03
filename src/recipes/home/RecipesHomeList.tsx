/*
 * Lists the sections of the Recipes tab and requests further ones as the user nears the end.
 * Sections, loading state and error come from the RecipesHome slice, while a full reload and its
 * failure are handled by the parent through props. Two hooks watch the same scroll events: one
 * tells the video card whether the list is moving, the other decides when to load more.
 */
import { useScrollToTop } from '@react-navigation/native';
import { memo, useRef } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { RecipeSummary } from '@/state/recipe/types';
import { recipesHomeDataSelector } from '@/state/recipesHome/selectors';
import type { RecipesHomeSection } from '@/state/recipesHome/types';
import { PageError } from '@/ui/design/controls/PageError';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { NextPageLoader } from '@/ui/shared/lists/NextPageLoader';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { useScrollMonitor } from '@/ui/shared/lists/useScrollMonitor';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { RecipesHomeCarousel } from './RecipesHomeCarousel';
import { RecipesHomeFeaturedCard } from './RecipesHomeFeaturedCard';
import { RecipesHomeIconList } from './RecipesHomeIconList';
import { isFeaturedVideo, isIconList, isScrollCarousel } from './sections';

/** The next page is requested when fewer than this many screens are left below the visible part. */
const SCREENS_AHEAD = 2;
/** Number of sections in the first render. They are higher than the screen. */
const SECTIONS_AT_FIRST = 2;
/** Height of the rendered part of the list, in screens: the visible one, and three each above and below. */
const RENDERED_SCREENS = 7;

interface Props {
  failure: RetryState | undefined;
  onRefresh: () => void;
  onMorePress: (recipe: RecipeSummary) => void;
}

export const RecipesHomeList = memo(function RecipesHomeList({ failure, onRefresh, onMorePress }: Props) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const sections = useAppSelector(recipesHomeDataSelector);
  const isLoading = useAppSelector(({ RecipesHome }) => RecipesHome.loading);
  const hasFailed = useAppSelector(({ RecipesHome }) => !!RecipesHome.error);
  const { getData } = useSliceActions('RecipesHome');
  const list = useRef<FlatList<RecipesHomeSection>>(null);
  // Scrolls the list to the top when the user taps the tab that is already active.
  useScrollToTop(list);
  const isPainted = useIsPainted();
  const { scrolling, scrollHandlers } = useScrollMonitor();
  // Without a load function while a request runs or the list is empty, scrolling can't start a
  // second request or ask for a page after nothing.
  const end = useEndReached(
    sections.length,
    sections.length > 0 && !isLoading ? () => getData(true) : undefined,
    // After a failure, retry only when the user reaches the end of the list.
    hasFailed ? undefined : SCREENS_AHEAD,
  );
  // The index in the key keeps two sections with the same title apart. The refresh control stays
  // at false, because RecipesHome shows its loader in place of the list during a reload. The
  // footer's loader needs sections, so that an empty list shows a single error.
  return (
    <FlatList
      ref={list}
      {...scrollHandlers}
      {...end}
      onScroll={(event) => {
        // These handlers replace the ones spread above, where the later spread would win. Each has
        // to call both hooks, or one of them would miss the scrolling.
        scrollHandlers.onScroll?.(event);
        end.onScroll(event);
      }}
      onMomentumScrollBegin={(event) => {
        scrollHandlers.onMomentumScrollBegin?.(event);
        end.onMomentumScrollBegin();
      }}
      data={sections}
      initialNumToRender={isPainted ? SECTIONS_AT_FIRST : 1}
      windowSize={RENDERED_SCREENS}
      keyExtractor={({ title = '' }, index) => `${title}-${index}`}
      renderItem={({ item }) => <Section {...{ section: item, scrolling, onMorePress }} />}
      refreshControl={<RefreshControlLoader refreshing={false} onRefresh={onRefresh} />}
      ListEmptyComponent={
        failure ? <LoadFailure {...failure} text={t('pageFailed')} /> : <PageError text={t('pageFailed')} />
      }
      ListFooterComponent={
        <View style={styles.footer}>
          {sections.length > 0 && <NextPageLoader {...{ isLoading, hasFailed }} load={() => getData(true)} />}
        </View>
      }
    />
  );
});

/**
 * The minimum height keeps space at the end of the list even when the footer has no content.
 */
const styles = StyleSheet.create({ footer: { minHeight: 100, paddingTop: 32 } });

interface SectionProps extends Pick<Props, 'onMorePress'> {
  section: RecipesHomeSection;
  scrolling: boolean;
}

/**
 * The first matching check decides, and a section that matches none renders nothing. Only the
 * video card gets scrolling, so the memoized carousels and icon lists needn't render again
 * whenever scrolling starts or stops.
 */
function Section({ section, scrolling, onMorePress }: SectionProps) {
  if (isFeaturedVideo(section)) {
    return <RecipesHomeFeaturedCard componentType={section} {...{ scrolling, onMorePress }} />;
  }
  if (isIconList(section)) return <RecipesHomeIconList componentType={section} />;
  return isScrollCarousel(section) ? (
    <RecipesHomeCarousel componentType={section} onMorePress={onMorePress} />
  ) : null;
}
