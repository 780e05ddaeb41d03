import type { ComponentType } from 'react';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { AmbientSettingsListItem } from '@/devices/settings/AmbientSettingsListItem';
import { CookControlMoreListEnum as Key } from '@/devices/sharing/cookControlMoreList';
import type { ColorName } from '@/ui/design/tokens/colors';

/** The icon at the end of a row. */
export const ActionElementEnum = {
  Add: 'add',
  Connectivity: 'connectivity',
  CookList: 'cookList',
  FirmwareUpdate: 'firmwareUpdate',
  Rename: 'rename',
  Scale: 'scale',
  Settings: 'settings',
  Volume: 'volume',
  SharingAppliance: 'sharingAppliance',
} as const;
export type ActionElementEnum = (typeof ActionElementEnum)[keyof typeof ActionElementEnum];

export interface CookControlMoreOption {
  key: Key;
  /** Text at the end of the row. The list replaces each name in braces by its value. */
  actionTitle?: string;
  actionElement?: ActionElementEnum;
  color?: ColorName;
  /** What opens when the row is pressed. Rows without it can't be pressed. */
  actionType?: 'modal' | 'drawer' | 'navigate';
  /** Models whose list has this row. */
  supportedDevice: readonly string[];
  /** Component that replaces the standard row. */
  ListItemComponent?: ComponentType<{ deviceId: string; sectionName: string; shouldShowTooltip?: boolean }>;
}

const hubs = { supportedDevice: thermometerTypes };
const cookers = { supportedDevice: smartCookerTypes };
const all = { supportedDevice: [...thermometerTypes, ...smartCookerTypes] };

const options = [
  {
    key: Key.FirmwareUpdate,
    actionTitle: '{update_version}',
    actionElement: ActionElementEnum.FirmwareUpdate,
    color: 'primary',
    actionType: 'modal',
    ...all,
  },
  {
    key: Key.CookingInstruction,
    actionElement: ActionElementEnum.CookList,
    actionType: 'drawer',
    ...cookers,
  },
  { key: Key.LeaveCook, color: 'error', actionType: 'modal', ...cookers },
  { key: Key.Scale, actionElement: ActionElementEnum.Scale, actionType: 'drawer', ...cookers },
  { key: Key.Rename, actionElement: ActionElementEnum.Rename, actionType: 'modal', ...cookers },
  { key: Key.AmbientSettings, ListItemComponent: AmbientSettingsListItem, ...hubs },
  { key: Key.Language, actionTitle: '{language}', actionType: 'navigate', ...hubs },
  { key: Key.ProbesRename, actionElement: ActionElementEnum.Rename, actionType: 'drawer', ...hubs },
  { key: Key.ThermometerRename, actionElement: ActionElementEnum.Rename, actionType: 'modal', ...hubs },
  { key: Key.Volume, actionElement: ActionElementEnum.Volume, actionType: 'modal', ...hubs },
  { key: Key.AddProbes, actionElement: ActionElementEnum.Add, actionType: 'navigate', ...hubs },
  {
    key: Key.ProbeConnectivity,
    actionElement: ActionElementEnum.Connectivity,
    actionType: 'navigate',
    ...hubs,
  },
  {
    key: Key.ShareAppliance,
    actionElement: ActionElementEnum.SharingAppliance,
    actionType: 'navigate',
    ...all,
  },
  { key: Key.Settings, actionElement: ActionElementEnum.Settings, actionType: 'navigate', ...all },
] as const satisfies readonly CookControlMoreOption[];

/** Keys of the rows that open a screen. */
export type ScreenRowKey = Extract<(typeof options)[number], { actionType: 'navigate' }>['key'];

/** All rows of the "more" list, in the order shown. */
export const cookControlMoreOptions: readonly CookControlMoreOption[] = options;
