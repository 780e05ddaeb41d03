import { memo, useMemo } from 'react';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { getDeviceImage } from '@/base/catalogue/appliancePictures';
import { getFamily, SMART_THERMOMETER_CATEGORY, SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { useModelName } from '@/devices/useModelName';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  deviceCategoryIdSelector,
  deviceIsDeferWifiOnboardSelector,
  deviceNameSelector,
  deviceRoleSelector,
  modelNumberSelector,
  modelVariantSelector,
} from '@/state/device/selectors';
import { Button } from '@/ui/design/controls/Button';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { ApplianceCard, type ApplianceCardProps } from './ApplianceCard';
import { OvenProbeCard } from './OvenProbeCard';
import { ThermometerApplianceCard } from './ThermometerApplianceCard';
import { useDeviceStatus } from './useDeviceStatus';

/** Card of one appliance. Selects the appliance's data itself, so that a report re-renders only one card. */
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

  const frame = { overline: name, image, isShared };
  if (category === SMART_THERMOMETER_CATEGORY)
    return <ThermometerApplianceCard {...frame} deviceId={deviceId} />;
  // Appliances that this app can't control get a card that opens no page. Otherwise the card of a dehydrator, which has
  // no category, would open the page of a cooker and ask the user to reconnect it.
  if (model_number && !getFamily(model_number)) return <ForeignCard {...frame} modelNumber={model_number} />;
  return <ControlledApplianceCard {...frame} deviceId={deviceId} isOven={category === SMART_TOAF_CATEGORY} />;
});

type Frame = Pick<ApplianceCardProps, 'overline' | 'image' | 'isShared'>;

/** Card of an appliance that another app controls: a dehydrator, or a model newer than this app. */
function ForeignCard({ overline, modelNumber, ...frame }: Frame & { modelNumber: string }) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  const modelName = useModelName(modelNumber);
  return <ApplianceCard {...frame} overline={overline || modelName} title={t('notControlled')} />;
}

/** Card of an appliance that has a page in this app. */
function ControlledApplianceCard({
  deviceId,
  isOven,
  ...frame
}: Frame & { deviceId: string; isOven: boolean }) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  const status = useDeviceStatus({ deviceId });
  const hasNoWifiYet = useAppSelector((state) => deviceIsDeferWifiOnboardSelector(state, { deviceId }));
  const { connect } = useSliceActions('Device');

  const openControls = useStableCallback(() => {
    const analytics = { screen_content: frame.overline, screen_content_id: deviceId };
    navigate(isOven ? SCREENS.OVEN_CONTROL : SCREENS.COOKER_CONTROL, { deviceId, analytics });
  });

  return (
    <ApplianceCard {...frame} title={t(status)} onPress={openControls}>
      {isOven && !!hasNoWifiYet && (
        <Button variant="tertiaryOnSurface" onPress={() => connect({ deviceId })}>
          {t('setupWifi')}
        </Button>
      )}
      <OvenProbeCard deviceId={deviceId} />
    </ApplianceCard>
  );
}
