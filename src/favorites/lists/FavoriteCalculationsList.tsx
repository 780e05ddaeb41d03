import { memo, type ReactElement, useMemo } from 'react';
import { FlatList, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceCategorySelector,
  deviceFavoritesSelector,
  deviceNameSelector,
  modelsSelector,
} from '@/state/device/selectors';
import { favoriteCalculationsSelector } from '@/state/favorite/selectors';
import type { FavoriteCalculation } from '@/state/favorite/types';
import { PageError } from '@/ui/design/controls/PageError';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import type { RefreshControlLoaderProps } from '@/ui/shared/lists/RefreshControlLoader';
import { Header } from '@/ui/shared/screen/Header';
import { ApplianceFavoriteCard, FavoriteCalculationCard } from './FavoriteCalculationCard';
import { getModelsByCategory } from './favoriteGroups';
import { useListColumns, useListStyles } from './listLayout';

interface Props {
  /** Cooker whose favourites are listed if `isApplianceFave` is true. */
  deviceId?: string;
  /** Kind of appliance whose favourites in the account are listed if `isApplianceFave` is false. */
  deviceCategoryId?: string;
  isApplianceFave?: boolean;
  /** Whether to show the name of the model on each card. */
  showDevice?: boolean;
  /** Error to show instead of the text for an empty list. */
  failure?: RetryState;
  refreshControl?: ReactElement<RefreshControlLoaderProps>;
}

/** Lists all favourites for one kind of appliance, or the favourites that are stored on one cooker. */
export const FavoriteCalculationsList = memo(function FavoriteCalculationsList({
  deviceId = '',
  deviceCategoryId = '',
  isApplianceFave = false,
  showDevice = true,
  failure,
  refreshControl,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'seeAllFavorites' });
  const styles = useListStyles();
  const numColumns = useListColumns();
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const own = useAppSelector((state) => deviceFavoritesSelector(state, { deviceId }));
  const isUnknown = isApplianceFave && !own;
  const categoryFavorites = useCategoryFavorites(deviceCategoryId);
  const frame = {
    numColumns,
    refreshControl,
    contentContainerStyle: styles.list,
    ListHeaderComponent: deviceName ? (
      <Header type="secondary" backColor="bgMain" title={deviceName.toUpperCase()} />
    ) : (
      <View style={styles.start} />
    ),
    ListEmptyComponent: failure ? (
      <LoadFailure {...failure} />
    ) : (
      <PageError illustration="missing6" text={t(isUnknown ? 'untold' : 'emptyListError', { deviceName })} />
    ),
  };
  return isApplianceFave ? (
    <FlatList
      {...frame}
      key={numColumns}
      data={own}
      // Use the index if there is no id, because old cookers may store favourites without one.
      keyExtractor={({ id }, place) => id ?? String(place)}
      renderItem={({ item }) => (
        <View style={styles.cell}>
          <ApplianceFavoriteCard favorite={item} deviceId={deviceId} showDevice={showDevice} />
        </View>
      )}
    />
  ) : (
    <FlatList
      {...frame}
      key={numColumns}
      data={categoryFavorites}
      keyExtractor={({ favorite_calculation_id }) => favorite_calculation_id}
      renderItem={({ item }) => (
        <View style={styles.cell}>
          <FavoriteCalculationCard favorite={item} showDevice={showDevice} />
        </View>
      )}
    />
  );
});

function useCategoryFavorites(deviceCategoryId: string): FavoriteCalculation[] {
  const category = useAppSelector((state) => deviceCategorySelector(state, { deviceCategoryId }));
  const models = useAppSelector(modelsSelector);
  const favorites = useAppSelector(favoriteCalculationsSelector);
  return useMemo(() => {
    const own = getModelsByCategory({ category, models });
    return favorites.filter(({ model_number }) => own.includes(model_number || ''));
  }, [category, models, favorites]);
}
