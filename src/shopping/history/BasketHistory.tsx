/*
 * Lists the user's purchased baskets and opens the details of the one that is pressed. The first
 * page comes from a query hook, and later pages are fetched on demand and kept in local state;
 * both are joined into one array that feeds the list. The id of the last basket in that array is
 * the cursor for the next request, so the order of the joined array matters. Paging stops once a
 * request brings no basket that is new to the list.
 */
import { memo, useMemo, useState } from 'react';
import { FlatList } from 'react-native';
import { OFFLINE_ERROR_MESSAGES } from '@/base/errors';
import { countWithNoun } from '@/base/text';
import { type BasketSummary, PurchasedBasketsDocument } from '@/cloud/graphql/documents/baskets';
import { useGraphqlClient, useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useIsOnline } from '@/state/network/useIsOnline';
import { AlertText } from '@/ui/design/controls/AlertText';
import { PageError } from '@/ui/design/controls/PageError';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { SearchLoader } from '@/ui/shared/fetch/SearchLoader';
import { NextPageLoader } from '@/ui/shared/lists/NextPageLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { useNextPage } from '@/ui/shared/lists/useNextPage';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { formatOrderDate } from './orderDate';

const PAGE_SIZE = 10;

/** Loads the purchased baskets, ten at a time. */
function usePurchasedBaskets() {
  const client = useGraphqlClient();
  const query = useQuery(PurchasedBasketsDocument, {
    variables: { limit: PAGE_SIZE },
    freshness: 'new',
  });
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  const first = data?.purchasedBaskets;
  // Holds only the pages after the first. The first page stays in the query's result, so an update
  // of that result replaces its own part of the list and leaves these baskets alone.
  const [later, setLater] = useState<BasketSummary[]>([]);
  // Keeps the same array between renders until one of its parts changes. Before the first page has
  // arrived, it is empty.
  const baskets = useMemo(() => [...(first ?? []), ...later], [first, later]);
  const [hasAll, setHasAll] = useState(false);

  const cursor = baskets.at(-1)?.basket_id;
  async function loadMore() {
    const { data: more } = await client.query({
      query: PurchasedBasketsDocument,
      variables: { limit: PAGE_SIZE, cursor },
      fetchPolicy: 'network-only',
    });
    // Drops baskets that the list already shows, because their ids serve as list keys. If a page
    // of 10 repeats 2 known baskets, only 8 are appended.
    const known = new Set(baskets.map(({ basket_id }) => basket_id));
    const added = (more?.purchasedBaskets ?? []).filter(({ basket_id }) => !known.has(basket_id));
    // The end is recognized by a page without new baskets, not by a short page. With 23 baskets,
    // the query brings 10, the next loads bring 10 and 3, and one more load finds nothing and sets
    // hasAll. The later used here is from the render in which the load began, so loads must not
    // overlap.
    if (added.length > 0) setLater([...later, ...added]);
    else setHasAll(true);
  }
  // No load function is passed while the list is empty, as there is no cursor yet, or after the
  // end was found.
  const nextPage = useNextPage(baskets, cursor && !hasAll ? loadMore : undefined);
  return { baskets, isLoading: loading, failure, nextPage };
}

const getKey = ({ basket_id }: BasketSummary) => basket_id;

/**
 * The component takes no props, so with memo a render of its parent doesn't render it again; its
 * own state and hooks still do.
 */
export const BasketHistory = memo(function BasketHistory() {
  const styles = useStyles();
  const navigation = useAppNavigation();
  const isOnline = useIsOnline();
  const { baskets, isLoading, failure, nextPage } = usePurchasedBaskets();
  const end = useEndReached(baskets, nextPage.load);
  const openRecipes = () =>
    navigation.navigate(SCREENS.MAIN, {
      screen: SCREENS.RECIPES,
      params: { screen: SCREENS.RECIPES_HOME, params: { analytics: {} } },
    });

  // The footer button appears only when loading has ended with an empty list, which includes a
  // failed load. In the empty list, a failure takes precedence over the loader, and the loader
  // over the text about missing orders. Offline, the loaded cards stay visible but are dimmed and
  // can't be pressed; extraData makes the rows follow that change, since the baskets array itself
  // stays the same.
  return (
    <ViewWrapper
      navBar={<NavBar title="Basket History" leftComponent="backButton" hasBorderBottom={false} />}
      isScrollable={false}
      hasPaddingForChildren={false}
      footer={
        isLoading || baskets.length > 0 ? undefined : [{ children: 'Go to Recipes', onPress: openRecipes }]
      }
    >
      <AlertText variant="caption" color="danger" textAlign="center" style={styles.notice}>
        {isOnline ? undefined : OFFLINE_ERROR_MESSAGES.BasketHistory}
      </AlertText>
      <FlatList
        data={baskets}
        keyExtractor={getKey}
        extraData={isOnline}
        renderItem={({ item: { basket_id, platform, updated_at, _count } }) => (
          <PressableOpacity
            disabled={!isOnline}
            onPress={() => navigation.navigate(SCREENS.BASKET_HISTORY_DETAIL, { basketId: basket_id })}
            style={[styles.card, !isOnline && styles.dimmed]}
          >
            <Typography variant="overline" color="lowEmphasis" style={styles.date}>
              {`Ordered on ${formatOrderDate(updated_at)}`}
            </Typography>
            <Typography variant="body1" color="text">
              {platform?.name}
            </Typography>
            <Typography variant="caption" color="text">
              {`${countWithNoun('ingredient', _count?.ingredients)}, ${countWithNoun('recipe', _count?.recipes)}`}
            </Typography>
          </PressableOpacity>
        )}
        ListEmptyComponent={
          failure ? (
            <LoadFailure {...failure} />
          ) : isLoading ? (
            <SearchLoader />
          ) : (
            <PageError illustration="missing8" text="You haven't ordered any recipes yet." />
          )
        }
        ListFooterComponent={<NextPageLoader {...nextPage} />}
        {...end}
        contentContainerStyle={styles.list}
      />
    </ViewWrapper>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  card: { gap: spacing.xs, padding: spacing.sm, backgroundColor: colors.bgContent },
  date: { textTransform: 'uppercase' },
  notice: { paddingVertical: spacing.s, paddingHorizontal: spacing.sm },
  list: { gap: spacing.s, paddingVertical: spacing.s },
  dimmed: { opacity: 0.4 },
}));
