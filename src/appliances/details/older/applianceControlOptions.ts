import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import {
  type ApplianceControlOptions,
  cookers,
  fact,
  guestSection,
  hubs,
  ownerSection,
  ApplianceDetailsListEnum as Row,
  row,
  ApplianceControlOptionsEnum as Section,
  shareSection,
} from '@/devices/sharing/applianceDetails';

const destructive = { actionType: 'modal', color: 'danger' } as const;

/** The details of hubs and cookers, by section. */
export const applianceControlOptions: ApplianceControlOptions = [
  ownerSection,
  guestSection,
  shareSection,
  {
    key: Section.ApplianceDetails,
    data: [
      row(Row.ModelNumber, fact('{model_number}')),
      row(Row.SerialNumber, { ...fact('{serial_number}'), ...hubs }),
      row(Row.HardwareVersion, fact('{hw_version}')),
      row(Row.FirmwareVersion, fact('{manifest_version}')),
      row(Row.UUID, { ...fact('{device_id}'), ellipsizeMode: 'middle' }),
    ],
  },
  {
    key: Section.ApplianceSettings,
    data: [
      row(Row.FirmwareUpdate, { actionType: 'navigate', actionElement: 'firmwareUpdate' }),
      row(Row.LanguageSettings, { actionTitle: '{language_settings}', actionType: 'navigate', ...hubs }),
      row(Row.DisplayBrightness, {
        actionTitle: '{screen_brightness}',
        actionType: 'navigate',
        supportedDevice: [...smartCookerTypes, ...smartToafTypes],
      }),
      row(Row.WeightUnit, { actionTitle: '{weight_unit}', actionType: 'navigate', ...cookers }),
      row(Row.Volume, {
        actionType: 'modal',
        actionElement: 'volume',
        supportedDevice: [...thermometerTypes, ...smartToafTypes],
      }),
      row(Row.RemoveFromMyAccount, { actionType: 'modal' }),
      row(Row.RemoveAppliance, destructive),
      row(Row.FactoryReset, { ...destructive, actionElement: 'factoryReset' }),
    ],
  },
];
