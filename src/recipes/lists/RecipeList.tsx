import { memo, type ReactElement, type ReactNode } from 'react';
import { FlatList, View } from 'react-native';
import { PageError, type PageErrorProps } from '@/ui/design/controls/PageError';
import { NavBar, type NavBarProps } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DelayedPlaceholder } from '@/ui/shared/DelayedPlaceholder';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { NextPageLoader } from '@/ui/shared/lists/NextPageLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { Header } from '@/ui/shared/screen/Header';
import { useGridStyles, useRecipeColumns } from './grid';
import { RecipeListLoader } from './RecipeListLoader';

/** Number of rows in the first render. They fill most of the screen. */
const ROWS_AT_FIRST = 2;

interface RecipeListProps<Item> {
  navTitle?: string;
  navRight?: NavBarProps['rightComponent'];
  /** Heading above the cards, shown in capitals. */
  title?: string;
  data?: readonly Item[];
  renderItem: (item: Item) => ReactElement | null;
  keyExtractor: (item: Item, index: number) => string;
  /** Whether to show placeholders instead of the cards. */
  loading?: boolean;
  loadingMore?: boolean;
  hasMoreFailed?: boolean;
  /** Shown instead of the cards if they couldn't be loaded. */
  failure?: RetryState;
  /** Called at the end of the list to request the next page. The caller has to check whether there is one. */
  onEndReached?: () => void;
  emptyText?: string;
  emptyIllustration?: PageErrorProps['illustration'];
  /** Drawers of the screen. */
  children?: ReactNode;
}

/** A screen with all recipes of a section. */
export const RecipeList = memo(function RecipeList<Item>({
  navTitle,
  navRight,
  title,
  data,
  renderItem,
  keyExtractor,
  loading = false,
  loadingMore = false,
  hasMoreFailed = false,
  failure,
  onEndReached,
  emptyText = 'No results found.',
  emptyIllustration,
  children,
}: RecipeListProps<Item>) {
  const styles = useStyles();
  const gridStyles = useGridStyles();
  const columns = useRecipeColumns();
  const end = useEndReached(data, loading ? undefined : onEndReached);
  return (
    <View style={styles.screen}>
      <NavBar title={navTitle} leftComponent="backButton" rightComponent={navRight} hasBorderBottom={false} />
      <FetchDataWrapper
        fetchState={{ data, loading: loading && !failure }}
        LoaderComponent={
          <DelayedPlaceholder>
            <RecipeListLoader />
          </DelayedPlaceholder>
        }
      >
        <FlatList
          {...end}
          key={columns}
          data={data}
          numColumns={columns}
          keyExtractor={keyExtractor}
          renderItem={({ item }) => <View style={gridStyles.cell}>{renderItem(item)}</View>}
          initialNumToRender={ROWS_AT_FIRST}
          ListHeaderComponent={
            title ? (
              <Header type="secondary" backColor="bgMain" title={title.toUpperCase()} />
            ) : (
              <View style={gridStyles.start} />
            )
          }
          ListEmptyComponent={
            failure ? (
              <LoadFailure {...failure} />
            ) : (
              <PageError illustration={emptyIllustration} text={emptyText} />
            )
          }
          ListFooterComponent={
            onEndReached && (
              <NextPageLoader isLoading={loadingMore} hasFailed={hasMoreFailed} load={onEndReached} />
            )
          }
          contentContainerStyle={gridStyles.grid}
        />
      </FetchDataWrapper>
      {children}
    </View>
  );
}) as <Item>(props: RecipeListProps<Item>) => ReactElement;

const useStyles = makeStyles(({ colors }) => ({ screen: { flex: 1, backgroundColor: colors.bgMain } }));
