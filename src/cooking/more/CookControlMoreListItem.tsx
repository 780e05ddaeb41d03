/*
 * Draws one row of the "more" list and keeps it in step with the appliance. The exported component
 * first decides whether the row appears at all: some keys depend on content in the store, and
 * leaving a cook is offered to guests alone. Row then combines the title, a value such as a
 * version or language, the icon and the disabled state, each derived by its own hook from the
 * device's state. A press is passed up with the key and action type; nothing is opened here.
 */
import { memo, type PropsWithChildren } from 'react';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { replaceStringValues } from '@/base/text';
import { CookControlMoreListEnum as Key } from '@/devices/sharing/cookControlMoreList';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useTranslation } from '@/i18n/useTranslation';
import { toSupportedLanguage } from '@/platform/locale';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceAudioSelector,
  deviceLanguageSelector,
  deviceManifestSelector,
  deviceManifestVersionSelector,
  gcLinkSelector,
  hasNewUpdateSelector,
  isDeviceRunningSelector,
  isWifiConnectedSelector,
  modelNumberSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { isCookInProgressSelector } from '@/state/process/cookInProgress';
import { getProcessInstructions } from '@/state/process/probeCooks';
import {
  sessionIdSelector,
  uniqueProcessesInstructionsSelector,
  uniqueProcessesSelector,
} from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { type CookControlMoreOption, ActionElementEnum as Element } from './cookControlMoreOptions';

export interface PressedMoreOption {
  key: Key;
  actionType: NonNullable<CookControlMoreOption['actionType']>;
}

export interface CookControlMoreListItemProps {
  item: CookControlMoreOption;
  deviceId: string;
  handleItemOnPress: (press: PressedMoreOption) => void;
  disabled: boolean;
  sectionName: string;
}

/**
 * Translation keys of the titles. A row whose key has no entry gets an empty title.
 */
const titles = {
  [Key.FirmwareUpdate]: 'firmwareUpdate',
  [Key.CookingInstruction]: 'cookingInstruction',
  [Key.LeaveCook]: 'leaveCook',
  [Key.Scale]: 'scale',
  [Key.Rename]: 'renameAppliance',
  [Key.Language]: 'language',
  [Key.ProbesRename]: 'renameProbe',
  [Key.ThermometerRename]: 'renameThermometer',
  [Key.Volume]: 'adjustVolume',
  [Key.AddProbes]: 'addProbes',
  [Key.ProbeConnectivity]: 'probeConnectivity',
  [Key.ShareAppliance]: 'shareAppliance',
  [Key.Settings]: 'settings',
} as const;

/**
 * Volume has no entry because its icon depends on whether the appliance is muted; useIcon handles
 * it before looking here.
 */
const icons: Readonly<Partial<Record<Element, AnyIconName>>> = {
  [Element.CookList]: 'cookList',
  [Element.Scale]: 'scale',
  [Element.Rename]: 'edit',
  [Element.Add]: 'addCircle',
  [Element.Connectivity]: 'signalStrong',
  [Element.SharingAppliance]: 'people',
  [Element.Settings]: 'settings',
};

interface Appliance {
  deviceId: string;
}

const hasInstructionsSelector = (state: RootState, appliance: Appliance): boolean =>
  !!getProcessInstructions(
    {
      processes: uniqueProcessesSelector(state),
      devices: uniqueDevicesSelector(state),
      instructions: uniqueProcessesInstructionsSelector(state),
    },
    appliance,
  );

/**
 * The flag alone isn't enough, since the offered version must also differ from the current one.
 * With the flag set, 2.0.0 against 1.3.0 shows the row, and 2.0.0 against 2.0.0 hides it. A
 * missing manifest is compared as an empty version.
 */
const isUpdateAvailableSelector = (state: RootState, props: Appliance): boolean =>
  !!hasNewUpdateSelector(state, props) &&
  (deviceManifestSelector(state, props)?.version ?? '') !== deviceManifestVersionSelector(state, props);

/** Whether the row is hidden because it has no content at the moment. */
function isRowHiddenSelector(state: RootState, { key, deviceId }: Appliance & { key: Key }): boolean {
  // Just two keys can be hidden by this selector. Leaving a cook is decided in ForGuests instead,
  // because that needs data from a hook.
  if (key === Key.CookingInstruction) return !hasInstructionsSelector(state, { deviceId });
  return key === Key.FirmwareUpdate && !isUpdateAvailableSelector(state, { deviceId });
}

/** Shows its children only to users who have joined a cook that another user started. */
function ForGuests({ deviceId, children }: PropsWithChildren<Appliance>) {
  const sessionId = useAppSelector((state) => sessionIdSelector(state, { deviceId }));
  const { isJoinedCook, createdByMe, getJoinedCookUsers } = useDeviceSharing({ deviceId });
  // Wait until the history is loaded. Before that, the user who started the cook looks like one who has joined it.
  const isKnown = getJoinedCookUsers({ sessionId }).length > 0;
  // Renders nothing until all three conditions hold, so the row may appear a moment after the rest
  // of the list.
  return isKnown && !createdByMe && isJoinedCook({ sessionId }) && children;
}

/**
 * These rows don't depend on the connection or on a running cook. They are still disabled when the
 * app doesn't fit the firmware, because useIsRowDisabled checks that earlier.
 */
const alwaysEnabled: readonly Key[] = [
  Key.Settings,
  Key.CookingInstruction,
  Key.LeaveCook,
  Key.ShareAppliance,
];

/** Whether the row is disabled because of the appliance's current state. */
function useIsRowDisabled(key: Key, deviceId: string): boolean {
  // Every value is read before the first return, because React needs the same hooks in the same
  // order on each render. The returns below go from the strongest rule to the weakest, so moving
  // one changes which rows it covers.
  const props = { deviceId };
  const model = useAppSelector((state) => modelNumberSelector(state, props));
  const isOnWifi = useAppSelector((state) => !!isWifiConnectedSelector(state, props));
  const isLinked = useAppSelector((state) => !!gcLinkSelector(state, props));
  const isRunning = useAppSelector((state) => isDeviceRunningSelector(state, props));
  const isCooking = useAppSelector((state) => isCookInProgressSelector(state, props));
  const { isConnected, otaStatus, appVersionNotCompatibleWithFW } = useDevice(props);
  const isHub = thermometerTypes.includes(model);
  if (appVersionNotCompatibleWithFW) return true;
  if (alwaysEnabled.includes(key)) return false;
  // Decided before the rule for cookers, so a cooker's link doesn't block an update. It needs
  // Wi-Fi itself, not just any connection, and waits for a cook or an update in progress to end.
  if (key === Key.FirmwareUpdate) return !isOnWifi || isCooking || otaStatus === OtaStatus.LOADING;
  // A cooker's remaining rows need it to be idle, connected and not linked; a single failed
  // condition disables them.
  if (smartCookerTypes.includes(model)) return isRunning || !isConnected || isLinked;
  // A thermometer's rows depend on the connection alone. Models that are neither cookers nor
  // thermometers are never disabled at this point.
  return isHub && !isConnected;
}

/**
 * Fills the option's text with the offered version and the translated name of the appliance's
 * language, for example "2.0.0" or "French (Canadian)". Both are looked up for every row, since
 * hooks can't be called conditionally. A missing version becomes empty text.
 */
function useActionTitle(actionTitle: string, deviceId: string): string {
  const { t } = useTranslation('common', { keyPrefix: 'language' });
  const update_version =
    useAppSelector((state) => deviceManifestSelector(state, { deviceId })?.version) ?? '';
  const language = useAppSelector((state) => deviceLanguageSelector(state, { deviceId })) ?? '';
  return replaceStringValues(actionTitle, { update_version, language: t(toSupportedLanguage(language)) });
}

/**
 * Returns undefined for a row without an action element, and Row then draws no icon.
 */
function useIcon(element: CookControlMoreOption['actionElement'], deviceId: string): AnyIconName | undefined {
  const isMuted = useAppSelector((state) => !!deviceAudioSelector(state, { deviceId })?.mute);
  if (element === Element.Volume) return isMuted ? 'soundOff' : 'soundOn';
  return element && icons[element];
}

export const CookControlMoreListItem = memo(function CookControlMoreListItem(
  props: CookControlMoreListItemProps,
) {
  const { deviceId } = props;
  const { key } = props.item;
  // The visibility check stays in this component and the other hooks in Row. A hidden row thus
  // returns early without changing the order of hooks, and doesn't subscribe to the values that
  // only a visible row needs.
  if (useAppSelector((state) => isRowHiddenSelector(state, { key, deviceId }))) return null;
  if (key !== Key.LeaveCook) return <Row {...props} />;
  return (
    <ForGuests deviceId={deviceId}>
      <Row {...props} />
    </ForGuests>
  );
});

/**
 * A row without an action type is display only: it has neither an arrow nor a press handler.
 */
function Row({ item, deviceId, handleItemOnPress, disabled }: CookControlMoreListItemProps) {
  const { key, actionType, actionTitle = '', actionElement, color = 'text' } = item;
  const { t } = useTranslation('components', { keyPrefix: 'applianceControl' });
  const value = useActionTitle(actionTitle, deviceId);
  const icon = useIcon(actionElement, deviceId);
  // Kept apart from the `disabled` that the parent passes for the whole list; either of them
  // disables the row.
  const isBusy = useIsRowDisabled(key, deviceId);
  return (
    <DeprecatedListItem
      hasPadding={true}
      verticalPadding="large"
      description={key in titles ? t(titles[key as keyof typeof titles]) : ''}
      color={color}
      actionElement={icon && <DeprecatedIcon name={icon} size={24} color="text" />}
      isActionElementBeforeTitle={true}
      actionTitle={value}
      actionTitleColor={color}
      hasArrow={!!actionType}
      role="button"
      disabled={disabled || isBusy}
      onPress={actionType && (() => handleItemOnPress({ actionType, key }))}
    />
  );
}
