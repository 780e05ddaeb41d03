import { memo, useEffect } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceCategorySelector, deviceFavoritesSelector } from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FavoriteCalculationsList } from './FavoriteCalculationsList';

interface Params {
  deviceId?: string;
  deviceCategoryId?: string;
}

/** Screen with all favourites for one kind of appliance, or with the favourites that are stored on a cooker. */
export const SeeAllFavoriteCalculations = memo(function SeeAllFavoriteCalculations({
  route: { params: { deviceId = '', deviceCategoryId = '' } = {} },
}: {
  route: { params?: Params };
}) {
  const { t } = useTranslation('screens', { keyPrefix: 'seeAllFavorites' });
  const category = useAppSelector((state) => deviceCategorySelector(state, { deviceCategoryId }));
  const isApplianceFave = !!deviceId;
  useCookerFavorites(deviceId);
  const title = isApplianceFave
    ? t('title')
    : t('title_categoryName', { categoryName: category?.name ?? '' });
  return (
    <ViewWrapper
      isScrollable={false}
      hasPaddingForChildren={false}
      navBar={<NavBar title={title} leftComponent="backButton" hasBorderBottom={false} />}
    >
      <FavoriteCalculationsList {...{ deviceId, deviceCategoryId, isApplianceFave }} />
    </ViewWrapper>
  );
});

/**
 * Reads the cooker's favourites when the screen opens, because they may have been changed on the cooker or by another
 * phone.
 */
function useCookerFavorites(deviceId: string): void {
  const { readCookerFavorites } = useSliceActions('Device');
  const { isConnected } = useDevice({ deviceId });
  const isUnknown = useAppSelector((state) => !deviceFavoritesSelector(state, { deviceId }));
  useEffect(() => {
    if (deviceId && isConnected) readCookerFavorites({ deviceId });
  }, [deviceId, isConnected, readCookerFavorites]);
  // The response may get lost, so repeat the request until it arrives.
  useRetryOnFailure({
    isLoading: false,
    hasFailed: !!deviceId && isConnected && isUnknown,
    load: () => readCookerFavorites({ deviceId }),
  });
}
