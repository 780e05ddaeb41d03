import type { Appliance, Fields } from '../appliance.ts';
import { type Characteristic, heldAs, notifying, ownService, type Services, textOf } from './gatt.ts';
import { kinds } from './values.ts';
import type { WifiStation } from './wifiStation.ts';

/** What an appliance's services are built from. */
export interface Parts<Machine extends Appliance> {
  appliance: Machine;
  station: WifiStation;
  /** The appliance proves with it that the person stands before it. */
  signature: string;
  /** Of the firmware update that is going on, or was last. */
  updatePercent(): number;
  /** Tells the phones that have asked for the characteristic's values. */
  notify(characteristic: string, value: Buffer): void;
}

export const jsonOf = (get: () => unknown) => textOf(() => JSON.stringify(get()));

/** A switch that a written 1 presses. */
export const button = (press: () => void): Characteristic => ({
  write(value) {
    if (value.toString() === '1') press();
  },
});

export const networkTaker = (station: WifiStation): Characteristic => ({
  write: (value) => station.set(kinds.json.read(value) as Fields),
});

export const wifiModeOf = (station: WifiStation) =>
  notifying(
    textOf(
      () => station.mode,
      (mode) => {
        station.mode = mode;
      },
    ),
  );

export const nameOf = (appliance: Appliance) =>
  textOf(
    () => appliance.name,
    (name) => {
      appliance.name = name;
      appliance.changed();
    },
  );

/** What the app writes when somebody becomes the owner. */
export const ownerOf = (appliance: Appliance, field: keyof Appliance['owner']) =>
  textOf(
    () => appliance.owner[field],
    (text) => {
      appliance.owner = { ...appliance.owner, [field]: text };
      appliance.changed();
    },
  );

export const deviceInformation = (appliance: Appliance): Services => ({
  '180A': {
    '2A24': textOf(() => appliance.make.model_number),
    '2A25': textOf(() => appliance.make.serial_number),
    '2A26': textOf(() => appliance.make.manifest_version),
    '2A27': textOf(() => appliance.make.hw_version),
    '2A28': textOf(() => appliance.make.esp_rev),
    '2A29': textOf(() => 'Ardelun'),
  },
});

/** The services that hubs and ovens have alike. */
export function newerServices(
  { appliance, station, signature, updatePercent }: Parts<Appliance>,
  /** The appliance's own record in which a setting lies. */
  groupOf: (setting: 'mute' | 'volume' | 'temp_unit' | 'dt_update_interval' | 'has_new_update') => Fields,
  system: Record<string, Characteristic>,
): Services {
  const setting = (kind: keyof typeof kinds, name: Parameters<typeof groupOf>[0]) =>
    notifying(
      heldAs(
        kinds[kind],
        () => groupOf(name)[name] ?? 0,
        (value) => {
          groupOf(name)[name] = value;
          if (name === 'dt_update_interval') appliance.reportIntervalSec = Number(value);
          appliance.changed();
        },
      ),
    );
  return {
    ...deviceInformation(appliance),
    ...ownService('8A7100FE-BABE-B7AE-074F-86D0C0B50089', {
      FFA0: notifying(jsonOf(() => station.info)),
      FFA1: jsonOf(() => station.scanned),
      FFA2: jsonOf(() => station.saved),
      FFA3: networkTaker(station),
      FFA4: wifiModeOf(station),
      FFA5: { write: (value) => station.set({ forget: value.toString() }) },
    }),
    ...ownService('9C6F00FC-0420-41C1-BD98-7A015C45DC5A', {
      F050: notifying(heldAs(kinds.int32, () => station.cloudStatus)),
      F054: setting('flag', 'mute'),
      F055: setting('int16', 'volume'),
      FF81: nameOf(appliance),
      FF82: notifying(heldAs(kinds.flag, () => groupOf('has_new_update').has_new_update)),
      FF84: notifying(heldAs(kinds.uint8, updatePercent)),
      FF85: heldAs(kinds.uint8, () => appliance.make.generation),
      FFB0: textOf(() => signature),
      FFC0: setting('uint8', 'temp_unit'),
      FFC1: setting('uint32', 'dt_update_interval'),
      ...system,
    }),
    ...ownService('6AC400FB-5BC3-4E99-ACB8-F85D442B9AE4', {
      FF80: ownerOf(appliance, 'user_name'),
      FF83: ownerOf(appliance, 'user_id'),
      FFB1: ownerOf(appliance, 'cognito_id'),
      FFB2: ownerOf(appliance, 'notification_key'),
    }),
  };
}
