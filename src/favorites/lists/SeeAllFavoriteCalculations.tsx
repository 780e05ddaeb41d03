import { memo, useEffect } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceCategorySelector, deviceFavoritesSelector } from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FavoriteCalculationsList } from './FavoriteCalculationsList';

interface Params {
  deviceId?: string;
  deviceCategoryId?: string;
}

/** The whole list behind "See All", or behind a cooker's card. */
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

/** Somebody may have changed them at the cooker or on another phone since they were read. */
function useCookerFavorites(deviceId: string): void {
  const { readCookerFavorites } = useSliceActions('Device');
  const { isConnected } = useDevice({ deviceId });
  const isUntold = useAppSelector((state) => !deviceFavoritesSelector(state, { deviceId }));
  useEffect(() => {
    if (deviceId && isConnected) readCookerFavorites({ deviceId });
  }, [deviceId, isConnected, readCookerFavorites]);
  // Its answer may get lost.
  useFailure({
    isLoading: false,
    hasFailed: !!deviceId && isConnected && isUntold,
    load: () => readCookerFavorites({ deviceId }),
  });
}
