import type { DataTypeEnum } from './dataTypes';

type CharacteristicAccess = 'read' | 'write' | 'notify';

/** Address of a value on an appliance's Bluetooth server, and the value's encoding. */
export interface CharacteristicSpec {
  /** In upper case. Standard characteristics and those of the cooker have four digits, others have a full UUID. */
  characteristic_uuid: string;
  service_uuid: string;
  data_type: DataTypeEnum;
  /** Documentation only. No code reads it. */
  properties?: readonly CharacteristicAccess[];
}

/** Characteristics, keyed by update name: the name under which the app reads, writes and receives the value. */
export type CharacteristicMap = Readonly<Record<string, CharacteristicSpec | undefined>>;
/** Update names, keyed by service UUID and then by characteristic UUID. */
export type UpdateNameMap = Readonly<
  Record<string, Readonly<Record<string, string | undefined>> | undefined>
>;

export const DEVICE_INFO_SERVICE_UUID = '180A';
/** Services that hubs and ovens have in common. */
export const NETWORK_SERVICE_UUID = '8A7100FE-BABE-B7AE-074F-86D0C0B50089';
export const SYSTEM_SERVICE_UUID = '9C6F00FC-0420-41C1-BD98-7A015C45DC5A';
export const USER_SERVICE_UUID = '6AC400FB-5BC3-4E99-ACB8-F85D442B9AE4';
export const FILE_TRANSFER_SERVICE_UUID = 'F64000FD-6F49-4B5B-9BF8-76B3775D4D01';

export type CharacteristicRow = readonly [
  id: string,
  dataType: DataTypeEnum,
  ...access: CharacteristicAccess[],
];

/**
 * Returns a characteristic's UUID. In the maker's own 128-bit services, it is the service's UUID with the
 * characteristic's id as digits 5 to 8.
 */
const uuidOf = (service: string, id: string) =>
  service.length === 36 ? `${service.slice(0, 4)}${id}${service.slice(8)}` : id;

export function defineService<Name extends string>(
  service: string,
  rows: Readonly<Record<Name, CharacteristicRow>>,
): Record<Name, CharacteristicSpec> {
  const specs = Object.entries<CharacteristicRow>(rows).map(([name, [id, data_type, ...properties]]) => [
    name,
    {
      characteristic_uuid: uuidOf(service, id),
      service_uuid: service,
      data_type,
      ...(properties.length > 0 && { properties }),
    },
  ]);
  return Object.fromEntries(specs);
}

/** Returns the update name of each characteristic. If two names share a characteristic, the later one is used. */
export function invertCharacteristics(map: CharacteristicMap): UpdateNameMap {
  const names: Record<string, Record<string, string>> = {};
  for (const [name, spec] of Object.entries(map)) {
    if (!spec) continue;
    names[spec.service_uuid] = { ...names[spec.service_uuid], [spec.characteristic_uuid]: name };
  }
  return names;
}
