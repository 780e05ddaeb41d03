/*
 * Shows the favourites for one kind of appliance, with pull-to-refresh. The key from the route is
 * mapped to a short code and that to a category ID, by which the list filters the account's
 * favourites. The loading state from `useFavoritesLoad` drives two local flags, so that the first
 * load shows a skeleton and later loads show the spinner above the existing cards.
 */
import { memo, useEffect, useState } from 'react';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { categoryIdByShortCodeSelector } from '@/state/device/selectors';
import { favoriteCalculationsSelector } from '@/state/favorite/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FavoriteCalculationsList } from './FavoriteCalculationsList';
import { SeeAllFavoriteCalculationsTabLoader } from './FavoriteCalculationsLoader';
import { useFavoritesLoad } from './useFavoritesLoad';

/** Time for which the spinner stays after a response. Prevents flickering if the response is quick. */
const SPINNER_DELAY_MS = 500;

/** Favourites tab of the British app, which supports only one kind of appliance. */
export const SeeAllFavoriteCalculationsTab = memo(function SeeAllFavoriteCalculationsTab({
  route: { params: { deviceCategoryKey = '' } = {} },
}: {
  route: { params?: { deviceCategoryKey?: string } };
}) {
  const { t } = useTranslation('screens', { keyPrefix: 'seeAllFavorites' });
  const favoriteCalculations = useAppSelector(favoriteCalculationsSelector);
  const shortCode = DeviceCategoryShortCodeMap[deviceCategoryKey];
  const deviceCategoryId = useAppSelector((state) => categoryIdByShortCodeSelector(state, { shortCode }));

  const { isLoading, failure, load } = useFavoritesLoad();
  // Turns false together with the first end of the spinner and is never set back, so the skeleton
  // can't replace the list on a later reload.
  const [isFirstLoad, setFirstLoad] = useState(true);
  const [isRefreshing, setRefreshing] = useState(false);
  // Set while rendering, not in an effect, so React renders again before anything is shown without
  // the spinner. The check of `isRefreshing` prevents an endless loop.
  if (isLoading && !isRefreshing) setRefreshing(true);
  useEffect(() => {
    if (isLoading) return;
    const timer = setTimeout(() => {
      setRefreshing(false);
      setFirstLoad(false);
    }, SPINNER_DELAY_MS);
    // A load that starts within the delay cancels the timer. If loading ends, starts again 300 ms
    // later and then ends, the spinner stays until 500 ms after the second end.
    return () => clearTimeout(timer);
  }, [isLoading]);

  return (
    <ViewWrapper
      isScrollable={false}
      hasPaddingForChildren={false}
      navBar={<NavBar title={t('title_tabScreen')} hasBorderBottom={false} />}
    >
      <FetchDataWrapper
        fetchState={{ data: favoriteCalculations, loading: isLoading && isFirstLoad }}
        LoaderComponent={<SeeAllFavoriteCalculationsTabLoader />}
      >
        <FavoriteCalculationsList
          deviceCategoryId={deviceCategoryId}
          showDevice={false}
          failure={failure}
          refreshControl={<RefreshControlLoader refreshing={isRefreshing && !isFirstLoad} onRefresh={load} />}
        />
      </FetchDataWrapper>
    </ViewWrapper>
  );
});
