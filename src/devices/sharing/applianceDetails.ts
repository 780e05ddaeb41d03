import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import type { ColorName } from '@/ui/design/tokens/colors';

/** Rows of an appliance's details. The values are also the keys of their labels. */
export const ApplianceDetailsListEnum = {
  Name: 'name',
  SharedBy: 'sharedBy',
  Wifi: 'wifi',
  ProbeManagement: 'probeManagement',
  Bluetooth: 'bluetooth',
  HubBattery: 'hubBattery',
  ShareUsers: 'shareUsers',
  ShareAppliance: 'shareAppliance',
  ModelNumber: 'modelNumber',
  SerialNumber: 'serialNumber',
  HardwareVersion: 'hardwareVersion',
  FirmwareVersion: 'firmwareVersion',
  UUID: 'uuid',
  DisplayBrightness: 'displayBrightness',
  WeightUnit: 'weightUnit',
  RemoveFromMyAccount: 'removeFromMyAccount',
  RemoveAppliance: 'removeAppliance',
  FactoryReset: 'factoryReset',
  SoundAndVibration: 'soundAndVibration',
  OvenLight: 'ovenLight',
  ClockAndTemp: 'clockAndTemp',
  Volume: 'volume',
  FirmwareUpdate: 'firmwareUpdate',
  LanguageSettings: 'languageSettings',
} as const;
export type ApplianceDetailsListEnum =
  (typeof ApplianceDetailsListEnum)[keyof typeof ApplianceDetailsListEnum];

export const ApplianceControlOptionsEnum = {
  MyAppliance: 'myAppliance',
  SharedAppliance: 'sharedAppliance',
  Share: 'share',
  ApplianceDetails: 'applianceDetails',
  ApplianceSettings: 'applianceSettings',
} as const;
export type ApplianceControlOptionsEnum =
  (typeof ApplianceControlOptionsEnum)[keyof typeof ApplianceControlOptionsEnum];

/** Kinds of elements that a row can have at its end. */
export const ActionElementEnum = {
  Battery: 'battery',
  ShareAppliance: 'shareAppliance',
  FirmwareVersion: 'firmwareVersion',
  FactoryReset: 'factoryReset',
  OvenLight: 'ovenLight',
  Volume: 'volume',
  FirmwareUpdate: 'firmwareUpdate',
} as const;
export type ActionElementEnum = (typeof ActionElementEnum)[keyof typeof ActionElementEnum];

export interface ApplianceDetailsRow {
  key: ApplianceDetailsListEnum;
  /** "listItem" for normal rows. Rows of the type "component" are rendered by the page itself. */
  type: 'listItem' | 'component';
  /** Text that the row shows as its value. Names in braces are replaced with the appliance's data. */
  actionTitle?: string;
  /** What a press on the row opens. Undefined if the row only shows information. */
  actionType?: 'navigate' | 'drawer' | 'modal';
  actionElement?: ActionElementEnum;
  /** Whether the value can be selected and copied. */
  actionTitleSelectable?: true;
  ellipsizeMode?: 'middle';
  /** Models that have the row. Undefined if all have it. */
  supportedDevice?: readonly string[];
  color?: ColorName;
}

const Row = ApplianceDetailsListEnum;
const SectionKey = ApplianceControlOptionsEnum;

export const row = (
  key: ApplianceDetailsListEnum,
  fields: Omit<ApplianceDetailsRow, 'key' | 'type'> = {},
): ApplianceDetailsRow => ({ key, type: 'listItem', ...fields });

export const hubsOnly = { supportedDevice: thermometerTypes };
export const cookersOnly = { supportedDevice: smartCookerTypes };
const ovensOnly = { supportedDevice: smartToafTypes };
export const selectableValue = (actionTitle: string) =>
  ({ actionTitle, actionTitleSelectable: true }) as const;

interface Section {
  key: ApplianceControlOptionsEnum;
  data: readonly ApplianceDetailsRow[];
}
export type ApplianceControlOptions = readonly Section[];

const name = row(Row.Name, { actionTitle: '{device_name}', actionType: 'navigate' });
const links = [
  row(Row.ProbeManagement, { actionType: 'navigate', ...hubsOnly }),
  row(Row.Wifi, { actionTitle: '{wifi_option}', actionType: 'navigate' }),
  row(Row.Bluetooth, { actionTitle: '{bt_status}', ...hubsOnly }),
  row(Row.HubBattery, { actionTitle: '{hub_battery_level}', actionElement: 'battery', ...hubsOnly }),
];

export const ownerSection: Section = { key: SectionKey.MyAppliance, data: [name, ...links] };

export const guestSection: Section = {
  key: SectionKey.SharedAppliance,
  data: [name, row(Row.SharedBy, { actionTitle: '{owner_email}', actionType: 'drawer' }), ...links],
};

export const shareSection: Section = {
  key: SectionKey.Share,
  data: [
    { key: Row.ShareUsers, type: 'component' },
    row(Row.ShareAppliance, { actionType: 'navigate', actionElement: 'shareAppliance' }),
  ],
};

const destructive = { actionType: 'modal', color: 'textDestructionPrimary' } as const;

/** Rows with the details of a mini oven, by section. `permissions.ts` defines which roles may see and use a row. */
export const applianceControlOptions: ApplianceControlOptions = [
  ownerSection,
  shareSection,
  guestSection,
  {
    key: SectionKey.ApplianceDetails,
    data: [
      row(Row.ModelNumber, selectableValue('{model_number}')),
      row(Row.UUID, { ...selectableValue('{device_id}'), ellipsizeMode: 'middle' }),
      row(Row.SerialNumber, {
        ...selectableValue('{serial_number}'),
        supportedDevice: [...thermometerTypes, ...smartToafTypes],
      }),
      row(Row.HardwareVersion, selectableValue('{hw_version}')),
      row(Row.FirmwareVersion, {
        ...selectableValue('{manifest_version}'),
        actionType: 'navigate',
        actionElement: 'firmwareVersion',
      }),
    ],
  },
  {
    key: SectionKey.ApplianceSettings,
    data: [
      row(Row.DisplayBrightness, {
        actionTitle: '{display_brightness}',
        actionType: 'navigate',
        ...cookersOnly,
      }),
      row(Row.DisplayBrightness, { actionType: 'navigate', ...ovensOnly }),
      row(Row.SoundAndVibration, { actionType: 'navigate', ...ovensOnly }),
      row(Row.ClockAndTemp, { actionType: 'navigate', ...ovensOnly }),
      row(Row.OvenLight, { actionElement: 'ovenLight', ...ovensOnly }),
      row(Row.WeightUnit, { actionTitle: '{weight_unit}', actionType: 'navigate', ...cookersOnly }),
      row(Row.RemoveFromMyAccount, { actionType: 'modal' }),
      row(Row.RemoveAppliance, destructive),
      row(Row.FactoryReset, { ...destructive, actionElement: 'factoryReset' }),
    ],
  },
];

/** Rows that can be used while the appliance is disconnected. */
export const EnabledListItems: readonly ApplianceDetailsListEnum[] = [
  Row.RemoveAppliance,
  Row.ShareAppliance,
  Row.SharedBy,
  Row.ModelNumber,
  Row.UUID,
  Row.HardwareVersion,
  Row.FirmwareVersion,
  Row.SerialNumber,
];
