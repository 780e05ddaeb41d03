import { memo, useMemo } from 'react';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { getDeviceImage } from '@/base/catalogue/appliancePictures';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceCategoryIdSelector,
  deviceNameSelector,
  deviceRoleSelector,
  modelNumberSelector,
  modelVariantSelector,
} from '@/state/device/selectors';
import { ApplianceCard } from './ApplianceCard';

/** The card of one appliance, which reads what it shows by itself. */
export const ApplianceCardContainer = memo(function ApplianceCardContainer({
  deviceId,
}: {
  deviceId: string;
}) {
  const props = { deviceId };
  const category = useAppSelector((state) => deviceCategoryIdSelector(state, props)) ?? '';
  const model_number = useAppSelector((state) => modelNumberSelector(state, props));
  const model_variant = useAppSelector((state) => modelVariantSelector(state, props));
  const name = useAppSelector((state) => deviceNameSelector(state, props));
  const isShared = useAppSelector((state) => sharedDeviceRoles.includes(deviceRoleSelector(state, props)));
  const image = useMemo(() => getDeviceImage({ model_number, model_variant }), [model_number, model_variant]);

  function openControls() {
    navigate(SCREENS.MAIN, {
      screen: SCREENS.COOK_CONTROL,
      params: {
        screen: category === SMART_TOAF_CATEGORY ? SCREENS.OVEN_CONTROL : SCREENS.COOKER_CONTROL,
        params: { deviceId, analytics: { screen_content: name, screen_content_id: deviceId } },
      },
    });
  }

  return <ApplianceCard overline={name} title="" image={image} isShared={isShared} onPress={openControls} />;
});
