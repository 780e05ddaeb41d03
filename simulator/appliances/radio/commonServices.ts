import type { Appliance, Fields } from '../appliance.ts';
import {
  type Characteristic,
  createMakerService,
  type GattServices,
  textCharacteristic,
  valueCharacteristic,
  withNotifications,
} from './gatt.ts';
import { valueKinds } from './values.ts';
import type { WifiStation } from './wifiStation.ts';

export interface ServiceOptions<Machine extends Appliance> {
  appliance: Machine;
  station: WifiStation;
  /** Signature with which the app proves to the cloud that the user is at the appliance. */
  signature: string;
  /** Progress of the current or last firmware update. */
  updatePercent(): number;
  /** Sends a value to the phones that have subscribed to the characteristic. */
  notify(characteristic: string, value: Buffer): void;
}

export const jsonCharacteristic = (get: () => unknown) => textCharacteristic(() => JSON.stringify(get()));

/** Characteristic that runs a function when 1 is written to it. */
export const button = (press: () => void): Characteristic => ({
  write(value) {
    if (value.toString() === '1') press();
  },
});

export const networkCharacteristic = (station: WifiStation): Characteristic => ({
  write: (value) => station.changeNetwork(valueKinds.json.read(value) as Fields),
});

export const wifiModeCharacteristic = (station: WifiStation) =>
  withNotifications(
    textCharacteristic(
      () => station.mode,
      (mode) => {
        station.mode = mode;
      },
    ),
  );

export const nameCharacteristic = (appliance: Appliance) =>
  textCharacteristic(
    () => appliance.name,
    (name) => {
      appliance.name = name;
      appliance.requestReport();
    },
  );

/** Characteristic for data of the owner, which the app writes during registration. */
export const ownerCharacteristic = (appliance: Appliance, field: keyof Appliance['owner']) =>
  textCharacteristic(
    () => appliance.owner[field],
    (text) => {
      appliance.owner = { ...appliance.owner, [field]: text };
      appliance.requestReport();
    },
  );

export const deviceInformationService = (appliance: Appliance): GattServices => ({
  '180A': {
    '2A24': textCharacteristic(() => appliance.hardware.model_number),
    '2A25': textCharacteristic(() => appliance.hardware.serial_number),
    '2A26': textCharacteristic(() => appliance.hardware.manifest_version),
    '2A27': textCharacteristic(() => appliance.hardware.hw_version),
    '2A28': textCharacteristic(() => appliance.hardware.esp_rev),
    '2A29': textCharacteristic(() => 'Ardelun'),
  },
});

export function createHubAndOvenServices(
  { appliance, station, signature, updatePercent }: ServiceOptions<Appliance>,
  /** Returns the group of the appliance's settings that contains this setting. */
  groupOf: (setting: 'mute' | 'volume' | 'temp_unit' | 'dt_update_interval' | 'has_new_update') => Fields,
  system: Record<string, Characteristic>,
): GattServices {
  const setting = (kind: keyof typeof valueKinds, name: Parameters<typeof groupOf>[0]) =>
    withNotifications(
      valueCharacteristic(
        valueKinds[kind],
        () => groupOf(name)[name] ?? 0,
        (value) => {
          groupOf(name)[name] = value;
          if (name === 'dt_update_interval') appliance.reportIntervalSec = Number(value);
          appliance.requestReport();
        },
      ),
    );
  return {
    ...deviceInformationService(appliance),
    ...createMakerService('8A7100FE-BABE-B7AE-074F-86D0C0B50089', {
      FFA0: withNotifications(jsonCharacteristic(() => station.info)),
      FFA1: jsonCharacteristic(() => station.scanned),
      FFA2: jsonCharacteristic(() => station.saved),
      FFA3: networkCharacteristic(station),
      FFA4: wifiModeCharacteristic(station),
      FFA5: { write: (value) => station.changeNetwork({ forget: value.toString() }) },
    }),
    ...createMakerService('9C6F00FC-0420-41C1-BD98-7A015C45DC5A', {
      F050: withNotifications(valueCharacteristic(valueKinds.int32, () => station.cloudStatus)),
      F054: setting('flag', 'mute'),
      F055: setting('int16', 'volume'),
      FF81: nameCharacteristic(appliance),
      FF82: withNotifications(
        valueCharacteristic(valueKinds.flag, () => groupOf('has_new_update').has_new_update),
      ),
      FF84: withNotifications(valueCharacteristic(valueKinds.uint8, updatePercent)),
      FF85: valueCharacteristic(valueKinds.uint8, () => appliance.hardware.generation),
      FFB0: textCharacteristic(() => signature),
      FFC0: setting('uint8', 'temp_unit'),
      FFC1: setting('uint32', 'dt_update_interval'),
      ...system,
    }),
    ...createMakerService('6AC400FB-5BC3-4E99-ACB8-F85D442B9AE4', {
      FF80: ownerCharacteristic(appliance, 'user_name'),
      FF83: ownerCharacteristic(appliance, 'user_id'),
      FFB1: ownerCharacteristic(appliance, 'cognito_id'),
      FFB2: ownerCharacteristic(appliance, 'notification_key'),
    }),
  };
}
