import type { DataTypeEnum } from './dataTypes';

type CharacteristicAccess = 'read' | 'write' | 'notify';

/** Where a value lives on an appliance's Bluetooth server, and how it is written there. */
export interface CharacteristicSpec {
  /** Upper case; four digits for the standard ones and the cooker's. */
  characteristic_uuid: string;
  service_uuid: string;
  data_type: DataTypeEnum;
  /** For the reader only: nothing asks it. */
  properties?: readonly CharacteristicAccess[];
}

/** By update name: the name under which the app reads, writes and receives the value. */
export type CharacteristicMap = Readonly<Record<string, CharacteristicSpec | undefined>>;
/** Update names by service and characteristic. */
export type UpdateNameMap = Readonly<
  Record<string, Readonly<Record<string, string | undefined>> | undefined>
>;

export const DEVICE_INFORMATION_SERVICE = '180A';
/** The hub and the oven share these services. */
export const NETWORK_SERVICE = '8A7100FE-BABE-B7AE-074F-86D0C0B50089';
export const SYSTEM_SERVICE = '9C6F00FC-0420-41C1-BD98-7A015C45DC5A';
export const USER_SERVICE = '6AC400FB-5BC3-4E99-ACB8-F85D442B9AE4';
export const FILE_TRANSFER_SERVICE = 'F64000FD-6F49-4B5B-9BF8-76B3775D4D01';

export type CharacteristicRow = readonly [
  id: string,
  dataType: DataTypeEnum,
  ...access: CharacteristicAccess[],
];

/** The UUID of an own 128-bit service carries the characteristic's id in its digits 5 to 8. */
const uuidOf = (service: string, id: string) =>
  service.length === 36 ? `${service.slice(0, 4)}${id}${service.slice(8)}` : id;

/** The characteristics of one service. */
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

/** Of two names for one characteristic the later counts. */
export function invertCharacteristics(map: CharacteristicMap): UpdateNameMap {
  const names: Record<string, Record<string, string>> = {};
  for (const [name, spec] of Object.entries(map)) {
    if (!spec) continue;
    names[spec.service_uuid] = { ...names[spec.service_uuid], [spec.characteristic_uuid]: name };
  }
  return names;
}
