import type { ReactElement } from 'react';
import { SectionList, View } from 'react-native';
import type { usePagedQuery } from '@/cloud/graphql/usePagedQuery';
import type { HistorySection } from '@/history/records/calendarLabels';
import { useTranslation } from '@/i18n/useTranslation';
import { PageError } from '@/ui/design/controls/PageError';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { NextPageLoader } from '@/ui/shared/lists/NextPageLoader';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { SectionListLoader } from '@/ui/shared/lists/SectionListLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { useKeyedSections } from '@/ui/shared/lists/useKeyedSections';

interface Props<Item> {
  sections: readonly HistorySection<Item>[];
  getKey: (item: Item) => string;
  renderCook: (item: Item) => ReactElement | null;
  pages: ReturnType<typeof usePagedQuery>;
}

export const PAGE_SIZE = 20;

/**
 * Options for the lists' queries. The screen around the lists requests the first page, and all shown pages again when
 * the user returns.
 */
export const storedPages = { variables: { limit: PAGE_SIZE }, freshness: 'stored' } as const;

/** Distance from the list's end at which the next page is loaded, as a multiple of the list's visible height. */
const NEAR_END = 0.5;

/** List of past cooks, grouped by day, week and month. */
export function CookList<Item>({ sections, getKey, renderCook, pages }: Props<Item>) {
  const { t } = useTranslation('screens', { keyPrefix: 'cookingHistory' });
  const styles = useStyles();
  const end = useEndReached(pages.list, pages.nextPage.load, NEAR_END);
  return (
    <SectionList
      sections={useKeyedSections(sections)}
      keyExtractor={getKey}
      stickySectionHeadersEnabled={false}
      renderSectionHeader={({ section }) => (
        <Typography role="heading" aria-level={2} variant="subhead1" color="text" style={styles.title}>
          {section.title}
        </Typography>
      )}
      renderItem={({ item }) => renderCook(item)}
      refreshControl={<RefreshControlLoader refreshing={pages.isRefreshing} onRefresh={pages.refresh} />}
      ListEmptyComponent={
        pages.failure ? (
          <LoadFailure {...pages.failure} />
        ) : pages.list ? (
          <PageError illustration="missing5" text={t('emptyCookingHistory')} />
        ) : (
          <SectionListLoader />
        )
      }
      ListFooterComponent={
        <View style={styles.end}>
          <NextPageLoader {...pages.nextPage} />
        </View>
      }
      {...end}
    />
  );
}

const useStyles = makeStyles(({ dimensions, spacing }) => ({
  title: { paddingTop: spacing.m, paddingHorizontal: spacing.sm },
  end: { minHeight: dimensions.scaledHeight(32) },
}));
