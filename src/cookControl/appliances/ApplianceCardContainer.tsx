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
import { useStable } from '@/ui/shared/useStable';
import { ApplianceCard, type ApplianceCardProps } from './ApplianceCard';
import { OvenProbeCard } from './OvenProbeCard';
import { ThermometerApplianceCard } from './ThermometerApplianceCard';
import { useDeviceStatus } from './useDeviceStatus';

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

  const frame = { overline: name, image, isShared };
  if (category === SMART_THERMOMETER_CATEGORY)
    return <ThermometerApplianceCard {...frame} deviceId={deviceId} />;
  // The cloud names no category for a dehydrator, and a cooker's screen would ask to reconnect it.
  if (model_number && !getFamily(model_number)) return <ForeignCard {...frame} modelNumber={model_number} />;
  return <ControlledApplianceCard {...frame} deviceId={deviceId} isOven={category === SMART_TOAF_CATEGORY} />;
});

type Frame = Pick<ApplianceCardProps, 'overline' | 'image' | 'isShared'>;

/** A dehydrator, or what was made after this app, may be on the account, and belongs to another app. */
function ForeignCard({ overline, modelNumber, ...frame }: Frame & { modelNumber: string }) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  const modelName = useModelName(modelNumber);
  return <ApplianceCard {...frame} overline={overline || modelName} title={t('notControlled')} />;
}

/** An appliance with a screen of its own, where it is controlled. */
function ControlledApplianceCard({
  deviceId,
  isOven,
  ...frame
}: Frame & { deviceId: string; isOven: boolean }) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  const status = useDeviceStatus({ deviceId });
  const hasNoWifiYet = useAppSelector((state) => deviceIsDeferWifiOnboardSelector(state, { deviceId }));
  const { connect } = useSliceActions('Device');

  const openControls = useStable(() => {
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
