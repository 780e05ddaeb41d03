/*
 * Offers the kinds of appliances that are missing from the user's devices. The list of missing
 * kinds decides the pictures and the link of the button, while two stored values, the date and the
 * app version of the last closing, decide whether the banner appears. Closing writes both values,
 * and the new values make the next render return null.
 */
import { memo } from 'react';
import { shallowEqual } from 'react-redux';
import { getDevicePageByCategory } from '@/base/catalogue/appliancePictures';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { openLink } from '@/platform/links/openLink';
import { useAppSelector } from '@/state/access/hooks';
import { useStorageNumber, useStorageString } from '@/state/access/storage';
import { deviceInfoSelector } from '@/state/app/selectors';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { Button } from '@/ui/design/controls/Button';
import { Typography } from '@/ui/design/theme/Typography';
import { BannerFrame, PICTURE_HEIGHT } from './bannerFrame';
import { canShowBannerAgain, promotedAppliances } from './crossPromotion';
import { PictureCarousel } from './PictureCarousel';

/**
 * A minimum, so longer texts can still make the banner taller.
 */
const BANNER_HEIGHT = 118;
const PICTURE_WIDTH = 71;
const BUTTON_WIDTH = 197;

/** Offers the kinds of appliances that the user doesn't own yet. */
export const CrossPromoteBanner = memo(function CrossPromoteBanner() {
  const { t } = useTranslation('components', { keyPrefix: 'crossPromoteBanner' });
  const { APP_VERSION: appVersion } = useAppSelector(deviceInfoSelector);
  // Date and version are undefined until the first closing. An undefined version differs from the
  // app's version, so the banner is then due.
  const [date, setDate] = useStorageNumber('crossPromote.banner.lastDismissDate');
  const [version, setVersion] = useStorageString('crossPromote.banner.lastDismissVersion');
  // `filter` returns a new array on each call, so without `shallowEqual` the banner would render
  // again after every change of the store. Comparing the elements is enough, because they are the
  // same objects from `promotedAppliances` each time.
  const missing = useAppSelector((state) => {
    const ownedCategories = Object.values(uniqueDevicesSelector(state)).map(({ category_id }) => category_id);
    return promotedAppliances.filter(({ category }) => !ownedCategories.includes(category));
  }, shallowEqual);
  // Both are undefined if the user owns every promoted kind, and the banner stays away. With a
  // cooker and a thermometer, one kind is missing: `first` is set and `second` is undefined.
  const [first, second] = missing;
  // Wait until the app's version is known: it decides whether a closed banner is shown again.
  if (!first || !appVersion || !canShowBannerAgain({ date, version }, appVersion, Date.now())) return null;

  function openShop() {
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.shop_torvel_button,
      feature_code: 'cross_promote',
      component_content: `title: ${t('title')}`,
    });
    // If exactly one kind is missing, its category selects the page. With two or more, the link
    // isn't tied to one of them.
    openLink(getDevicePageByCategory(first && !second ? first.category : ''));
  }
  // Both values are needed. The stored version stops the banner from counting as new, and the date
  // then starts the wait of a month. If it is closed on 1 March in version 1.1, it is still hidden
  // on 31 March, but version 1.2 shows it at once. The fallback for `appVersion` satisfies the
  // type checker: the banner isn't rendered without a version.
  function close() {
    setVersion(appVersion ?? '');
    setDate(Date.now());
  }
  return (
    <BannerFrame
      minHeight={BANNER_HEIGHT}
      onClose={close}
      picture={
        <PictureCarousel
          pictures={missing.map(({ picture }) => picture)}
          width={PICTURE_WIDTH}
          height={PICTURE_HEIGHT}
        />
      }
    >
      <Typography variant="title3" mode="medium" color="textPrimary">
        {t('title')}
      </Typography>
      <Button
        variant="primary"
        size="mini"
        onPress={openShop}
        style={{ width: BUTTON_WIDTH, maxWidth: '100%' }}
      >
        {t('button')}
      </Button>
    </BannerFrame>
  );
});
