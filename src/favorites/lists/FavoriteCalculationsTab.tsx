/*
 * Puts the favourites view on a screen with a navigation bar. The wrapper neither scrolls nor pads
 * its children, so scrolling and side spacing are left to the content.
 */
import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FavoriteCalculations } from './FavoriteCalculations';

/** Favourites tab of the Canadian French app, which has no recipes. */
export const FavoriteCalculationsTab = memo(function FavoriteCalculationsTab() {
  const { t } = useTranslation('screens', { keyPrefix: 'seeAllFavorites' });
  return (
    <ViewWrapper
      isScrollable={false}
      hasPaddingForChildren={false}
      navBar={<NavBar title={t('title_tabScreen')} />}
    >
      <FavoriteCalculations />
    </ViewWrapper>
  );
});
