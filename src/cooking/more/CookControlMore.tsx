/*
 * Renders the rows of further actions for an appliance and decides what a press on each of them
 * opens. The options are filtered by the user's role, the model and, for the language row, the
 * firmware's features. A pressed row reports its key and action type to one handler, which opens a
 * screen, a drawer or a modal. Sharing is the exception among the screen rows: depending on the
 * firmware and the number of guests, it may end in a dialog instead.
 */
import { memo } from 'react';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { FeatureCompatibilityNameEnum as Feature } from '@/base/catalogue/features';
import type { TableOf } from '@/base/tableOf';
import { CookControlMoreListEnum as Key } from '@/devices/sharing/cookControlMoreList';
import { DEVICE_SHARING_LIMIT } from '@/devices/sharing/permissions';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { useSharedDevice } from '@/devices/sharing/useSharedDevice';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceRoleSelector, modelNumberSelector } from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { Header } from '@/ui/shared/screen/Header';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { CookControlMoreListItem, type PressedMoreOption } from './CookControlMoreListItem';
import { cookControlMoreOptions, type ScreenRowKey } from './cookControlMoreOptions';
import { showCookControlMoreDrawerHelper, showCookControlMoreModalHelper } from './openMore';

interface Props {
  deviceId: string;
  handleOpenCookInstructions: () => void;
  disabled?: boolean;
}

/** List of further actions for an appliance, below its controls. */
export const CookControlMore = memo(function CookControlMore({
  deviceId,
  handleOpenCookInstructions,
  disabled = false,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceControl' });
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const { canRead } = useRolePermission({ role });
  const { isConnected } = useDevice({ deviceId });
  const { isFeatureSupported, isAppUpdateNeeded } = useFeatureCompatibility();
  const navigate = useMoreNavigation({ deviceId, role, modelNumber });

  // The action type picks the kind of target and the key picks the target itself. Two keys leave
  // the usual path: cooking instructions are opened by the parent, and a firmware update that
  // needs a newer app first shows the app update modal.
  const handleItemOnPress = useStableCallback(({ actionType, key }: PressedMoreOption) => {
    const row = { key, deviceId };
    if (actionType === 'navigate') navigate(key);
    else if (actionType === 'drawer') {
      if (key === Key.CookingInstruction) handleOpenCookInstructions();
      else showCookControlMoreDrawerHelper(row);
    } else if (key === Key.FirmwareUpdate && isAppUpdateNeeded(deviceId)) {
      modalPortal.show('AppUpdateModal', { deviceId });
    } else showCookControlMoreModalHelper(row);
  });

  // Being listed isn't the same as being visible: a row that passes these filters can still render
  // nothing, for example when there is no firmware update. A lost connection disables the header
  // here, while each row works out its own disabled state.
  return (
    <>
      <Header type="secondary" title={t('more')} backColor="bgMain" disabled={!isConnected || disabled} />
      {cookControlMoreOptions
        .filter(({ key, supportedDevice }) => canRead(key) && supportedDevice.includes(modelNumber))
        .filter(
          ({ key }) =>
            key !== Key.Language || isFeatureSupported({ feature: Feature.LanguageSettings, deviceId }),
        )
        .map((item) => {
          // An option may bring its own component, which then has to work with the same props as
          // the default row.
          const { key, ListItemComponent = CookControlMoreListItem } = item;
          const row = { item, deviceId, handleItemOnPress, disabled, sectionName: 'cook_control_more' };
          return <ListItemComponent key={key} {...row} shouldShowTooltip={isConnected} />;
        })}
    </>
  );
});

interface Appliance {
  deviceId: string;
  role: string;
  modelNumber: string;
}

/** Returns a function that opens the screen of a row. */
function useMoreNavigation({ deviceId, role, modelNumber }: Appliance) {
  const { navigate } = useAppNavigation();
  const { isFeatureSupported } = useFeatureCompatibility();
  // The guests are requested when the list renders, not on a press, so a quick press can come
  // before they are known.
  const { sharedDevices, isLoading } = useSharedDevice(deviceId);
  const params = {
    deviceId,
    deviceType: modelNumber,
    role,
    popToTop: true,
    analytics: { screen_content_id: deviceId, model_number: modelNumber },
  };

  // The order of the checks matters. Firmware comes first, and only smart cookers need the feature
  // for it. While the guests are loading, a press does nothing, because the count can't be
  // compared with the limit yet. In the list's test, three guests still lead to the invitation and
  // four open the limit drawer.
  function share() {
    const row = { key: Key.ShareAppliance, deviceId };
    const canBeShared =
      !smartCookerTypes.includes(modelNumber) ||
      isFeatureSupported({ feature: Feature.DeviceSharing, deviceId });
    if (!canBeShared) showCookControlMoreModalHelper(row);
    else if (isLoading) return;
    else if (sharedDevices.length >= DEVICE_SHARING_LIMIT) showCookControlMoreDrawerHelper(row);
    else navigate(SCREENS.APPLIANCE_INVITE, { deviceId });
  }

  const presses: TableOf<ScreenRowKey, () => void> = {
    [Key.Settings]: () => navigate(SCREENS.APPLIANCE_DETAILS, params),
    [Key.AddProbes]: () => navigate(SCREENS.ONBOARDING_MODAL, { screen: SCREENS.ACCESSORY_SETUP, params }),
    [Key.ProbeConnectivity]: () => navigate(SCREENS.PROBE_CONNECTIVITY, params),
    [Key.Language]: () => navigate(SCREENS.LANGUAGE_SETTINGS, { deviceId }),
    [Key.ShareAppliance]: share,
  };
  // A key without an entry in the table is ignored.
  return (key: Key) => presses[key]?.();
}
