/*
 * Draws the tester rows of an appliance's details: first the values that can be edited in place,
 * then links to other screens. Pressing a value's row stores its name in state, which opens the
 * one shared dialog for that setting; closing the dialog clears the name. The displayed values
 * come from the store, so a row changes once the store has the new value, not at the moment SET is
 * pressed. With the PROD stage nothing is drawn.
 */
import { memo, useState } from 'react';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { FeatureCompatibilityNameEnum, isFeatureSupported } from '@/base/catalogue/features';
import { config } from '@/base/config';
import { secondsToTime } from '@/base/time/durations';
import { ApplianceDetailsListEnum as Row } from '@/devices/sharing/applianceDetails';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceDeveloperSelector,
  deviceRoleSelector,
  deviceSystemSelector,
  featureCompatibilitiesSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DevSettingDialog, type DevSettingName } from './DevSettingDialog';
import { WifiModeRow } from './WifiModeRow';

interface Props {
  deviceId: string;
}

/** Settings that only testers can change. Not available in released builds. */
const DevSettings = memo(function DevSettings({ deviceId }: Props) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // Has to stay below the selector, because React needs the same hooks in the same order on each
  // render.
  if (config.ENV === 'PROD') return null;
  // Cookers get the links but none of the editable values.
  return (
    <>
      {!smartCookerTypes.includes(modelNumber) && <Values {...{ deviceId, modelNumber }} />}
      <Links deviceId={deviceId} />
    </>
  );
});
export default DevSettings;

function Values({ deviceId, modelNumber }: Props & { modelNumber: string }) {
  const interval = useAppSelector(
    (state) => deviceDeveloperSelector(state, { deviceId })?.dt_update_interval,
  );
  const timeout = useAppSelector((state) => deviceSystemSelector(state, { deviceId })?.sleep_timeout);
  const { isConnected } = useDevice({ deviceId });
  // Undefined while the dialog is closed, otherwise the name of the setting being edited.
  const [setting, setSetting] = useState<DevSettingName>();
  // A value that the store lacks becomes 0, and the dialog then shows 0 as its placeholder. A
  // stored timeout of 600 appears as 00:10:00 in the row and as 600 in the placeholder.
  const values = { dtInterval: Number(interval ?? 0), sleepTimeout: Number(timeout ?? 0) };

  // This is a plain function, not a component, and one of its calls is conditional, so it mustn't
  // use hooks.
  const renderRow = (description: string, name: DevSettingName) => (
    <DeprecatedListItem
      description={description}
      hasPadding={true}
      actionTitle={secondsToTime(values[name])}
      disabled={!isConnected}
      onPress={() => setSetting(name)}
    />
  );
  return (
    <>
      {renderRow('DT Interval', 'dtInterval')}
      {thermometerTypes.includes(modelNumber) && <WifiModeRow deviceId={deviceId} />}
      {smartToafTypes.includes(modelNumber) && renderRow('Sleep Timeout', 'sleepTimeout')}
      <DevSettingDialog
        deviceId={deviceId}
        setting={setting}
        values={values}
        onClose={() => setSetting(undefined)}
      />
    </>
  );
}

function Links({ deviceId }: Props) {
  const navigation = useAppNavigation();
  // The migration check below combines this list with the app version; it passes neither a model
  // number nor a firmware version.
  const compatibilities = useAppSelector(featureCompatibilitiesSelector);
  const appVersion = useAppSelector((state) => state.App.deviceInfo.APP_VERSION);
  const { canWrite } = useRolePermission({
    role: useAppSelector((state) => deviceRoleSelector(state, { deviceId })),
  });
  // Whether to offer the migration of the appliance to another cloud. A migration ends with a reset, which isn't
  // allowed for a shared appliance.
  const canMigrate =
    canWrite(Row.FactoryReset) &&
    isFeatureSupported({ feature: FeatureCompatibilityNameEnum.EnvSpecific, compatibilities, appVersion });
  return (
    <>
      {canMigrate && (
        <DeprecatedListItem
          description="Env Specific Migration"
          hasPadding={true}
          hasArrow={true}
          onPress={() => navigation.navigate(SCREENS.ENV_SPECIFIC_MIGRATION, { deviceId })}
        />
      )}
      <DeprecatedListItem
        description="File Transfer"
        hasPadding={true}
        hasArrow={true}
        onPress={() => navigation.navigate(SCREENS.FILE_TRANSFER, { deviceId })}
      />
    </>
  );
}
