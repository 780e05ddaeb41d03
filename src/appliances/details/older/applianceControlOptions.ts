/*
 * Defines as plain data which sections and rows the details of hubs and cookers can have. The page
 * goes through the arrays in order, so their order is the order on the screen. Texts in braces,
 * such as '{hw_version}', are filled with the appliance's values when a row is drawn, and a row
 * limited to certain models names them in its options. What a press does is not defined here but
 * looked up by the row's key.
 */
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import {
  type ApplianceControlOptions,
  cookersOnly,
  guestSection,
  hubsOnly,
  ownerSection,
  ApplianceDetailsListEnum as Row,
  row,
  ApplianceControlOptionsEnum as Section,
  selectableValue,
  shareSection,
} from '@/devices/sharing/applianceDetails';

/**
 * Common to the two rows that are drawn in the danger colour. The const assertion keeps the
 * literal types, which the row options need.
 */
const destructive = { actionType: 'modal', color: 'danger' } as const;

/** Rows in the details of hubs and cookers, grouped by section. */
export const applianceControlOptions: ApplianceControlOptions = [
  ownerSection,
  guestSection,
  shareSection,
  {
    key: Section.ApplianceDetails,
    data: [
      row(Row.ModelNumber, selectableValue('{model_number}')),
      row(Row.SerialNumber, { ...selectableValue('{serial_number}'), ...hubsOnly }),
      row(Row.HardwareVersion, selectableValue('{hw_version}')),
      row(Row.FirmwareVersion, selectableValue('{manifest_version}')),
      row(Row.UUID, { ...selectableValue('{device_id}'), ellipsizeMode: 'middle' }),
    ],
  },
  {
    key: Section.ApplianceSettings,
    data: [
      row(Row.FirmwareUpdate, { actionType: 'navigate', actionElement: 'firmwareUpdate' }),
      row(Row.LanguageSettings, { actionTitle: '{language_settings}', actionType: 'navigate', ...hubsOnly }),
      row(Row.DisplayBrightness, {
        actionTitle: '{screen_brightness}',
        actionType: 'navigate',
        supportedDevice: [...smartCookerTypes, ...smartToafTypes],
      }),
      row(Row.WeightUnit, { actionTitle: '{weight_unit}', actionType: 'navigate', ...cookersOnly }),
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
