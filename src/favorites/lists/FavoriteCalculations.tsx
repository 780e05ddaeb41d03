import { memo, useMemo } from 'react';
import { FlatList, ScrollView, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoriesSelector, modelsSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { favoriteCalculationsSelector } from '@/state/favorite/selectors';
import type { FavoriteCalculation } from '@/state/favorite/types';
import type { RootState } from '@/state/slices';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { Header } from '@/ui/shared/screen/Header';
import { DeviceCard } from './DeviceCard';
import { EmptyFavorites } from './EmptyFavorites';
import { FavoriteCalculationCard } from './FavoriteCalculationCard';
import { FavoriteCalculationsLoader } from './FavoriteCalculationsLoader';
import { type FavoriteGroup, getFavoriteCalculationsByDevice } from './favoriteGroups';
import { useListColumns, useListStyles } from './listLayout';
import { useFavoritesLoad } from './useFavoritesLoad';

/** Largest number of columns in a row. Each column has two cards. "See All" opens the whole list. */
const MOST_COLUMNS = 3;
const MOST_WITHOUT_LIST = 3;

const cookersSelector = (state: RootState): string[] =>
  Object.entries(uniqueDevicesSelector(state))
    .filter(([, { device }]) => smartCookerTypes.includes(device?.model_number ?? ''))
    .map(([deviceId]) => deviceId);

/** Returns the name in capitals, but keeps the first letter as it is. */
export const deviceCategoryNameCapitalization = (name: string): string =>
  name.slice(0, 1) + name.slice(1).toUpperCase();

/** Shows the account's favourites by kind of appliance, and the cookers that can store favourites themselves. */
export const FavoriteCalculations = memo(function FavoriteCalculations() {
  const { t } = useTranslation('screens', { keyPrefix: 'favorites' });
  const favoriteCalculations = useAppSelector(favoriteCalculationsSelector);
  const { isLoading, failure, load } = useFavoritesLoad();
  const categories = useAppSelector(deviceCategoriesSelector);
  const models = useAppSelector(modelsSelector);
  const cookers = useAppSelector(cookersSelector, shallowEqual);
  const styles = useListStyles();
  const columns = useListColumns();

  const groups = useMemo(
    () => getFavoriteCalculationsByDevice({ categories, models, favoriteCalculations }),
    [categories, models, favoriteCalculations],
  );
  const [onlyGroup, ...others] = groups;
  const single = others.length === 0 ? onlyGroup : undefined;
  const refreshControl = <RefreshControlLoader refreshing={isLoading} onRefresh={load} />;
  const header = cookers.length > 0 && (
    <>
      <Header type="secondary" backColor="bgMain" title={t('savedOnAppliance')} />
      <ScrollView horizontal={true} showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
        {cookers.map((deviceId) => (
          <DeviceCard key={deviceId} deviceId={deviceId} />
        ))}
      </ScrollView>
      {groups.length < 2 && <Header type="secondary" backColor="bgMain" title={t('savedOnApp')} />}
    </>
  );
  const frame = {
    refreshControl,
    ListHeaderComponent: <View>{header}</View>,
    contentContainerStyle: styles.list,
  };
  return (
    <FetchDataWrapper
      // Keep the list and its scroll position during a reload.
      fetchState={{ data: groups, loading: isLoading && groups.length === 0 }}
      LoaderComponent={<FavoriteCalculationsLoader />}
    >
      {single ? (
        <FlatList
          {...frame}
          key={`cards${columns}`}
          data={single.favorites}
          keyExtractor={idOf}
          numColumns={columns}
          renderItem={renderCard}
        />
      ) : (
        <FlatList
          {...frame}
          key="groups"
          data={groups}
          keyExtractor={categoryIdOf}
          renderItem={renderGroup}
          ListEmptyComponent={
            <EmptyFavorites failure={failure} message={t('emptyFavoriteCalculationsMessage')} />
          }
        />
      )}
    </FetchDataWrapper>
  );
});

const idOf = ({ favorite_calculation_id }: FavoriteCalculation) => favorite_calculation_id;
const categoryIdOf = ({ category_id }: FavoriteGroup) => category_id;

const renderCard = ({ item }: { item: FavoriteCalculation }) => <ListCard favorite={item} />;
const renderGroup = ({ item }: { item: FavoriteGroup }) => <Group group={item} />;

function ListCard({ favorite }: { favorite: FavoriteCalculation }) {
  const styles = useListStyles();
  return (
    <View style={styles.cell}>
      <FavoriteCalculationCard favorite={favorite} />
    </View>
  );
}

function Group({ group: { category_id: deviceCategoryId, name = '', favorites } }: { group: FavoriteGroup }) {
  const { t } = useTranslation('screens', { keyPrefix: 'favorites' });
  const { navigate } = useAppNavigation();
  const styles = useListStyles();
  const columns = Array.from({ length: MOST_COLUMNS }, (_, column) =>
    favorites.slice(2 * column, 2 * column + 2),
  ).filter(({ length }) => length > 0);
  return (
    <>
      <Header
        type="secondary"
        backColor="bgMain"
        title={deviceCategoryNameCapitalization(name)}
        actionText={favorites.length > MOST_WITHOUT_LIST ? t('seeAll') : undefined}
        onPressAction={() => navigate(SCREENS.SEE_ALL_FAVORITE_CALCULATIONS, { deviceCategoryId })}
      />
      <ScrollView horizontal={true} showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
        {columns.map((column) => (
          <View key={column[0]?.favorite_calculation_id} style={styles.column}>
            {column.map((favorite) => (
              <FavoriteCalculationCard key={idOf(favorite)} favorite={favorite} isFullWidth={false} />
            ))}
          </View>
        ))}
      </ScrollView>
    </>
  );
}
