import { type ValueKind, valueKinds } from './values.ts';

/** Standard Bluetooth codes for why a server refuses an operation. */
export const gattErrorCodes = {
  unreadable: 2,
  unwritable: 3,
  notPaired: 5,
  unsupported: 6,
  wrongLength: 13,
  rejected: 128,
};

export class GattError extends Error {
  readonly status: number;
  constructor(status: number) {
    super(`status=${status}`);
    this.status = status;
  }
}

export interface Characteristic {
  read?(): Buffer;
  write?(value: Buffer): void;
  /**
   * Whether phones can subscribe. If the value is readable, they receive its changes. Otherwise they only receive what
   * the server sends on its own.
   */
  notifies?: boolean;
}

/** Characteristics by service and id. Both ids are in their shortest form and in upper case. */
export type GattServices = Record<string, Record<string, Characteristic>>;

const BASE_TAIL = '-0000-1000-8000-00805F9B34FB';

export function shortenUuid(uuid: string): string {
  const upper = uuid.toUpperCase();
  return upper.length === 36 && upper.startsWith('0000') && upper.endsWith(BASE_TAIL)
    ? upper.slice(4, 8)
    : upper;
}

/** The full id, as phones report it. */
export const expandUuid = (uuid: string) =>
  (uuid.length === 4 ? `0000${uuid}${BASE_TAIL}` : uuid).toLowerCase();

/**
 * Creates one of the maker's services. The ids of its characteristics only differ from the service's id in four digits.
 */
export const createMakerService = (
  uuid: string,
  characteristics: Record<string, Characteristic>,
): GattServices => ({
  [uuid]: Object.fromEntries(
    Object.entries(characteristics).map(([id, characteristic]) => [
      uuid.slice(0, 4) + id + uuid.slice(8),
      characteristic,
    ]),
  ),
});

/** Characteristic with the value that `get` returns. Without `set` it is read-only. */
export function valueCharacteristic<Value>(
  kind: ValueKind,
  get: () => unknown,
  set?: (value: Value) => void,
): Characteristic {
  const write = (bytes: Buffer) => {
    if (kind.width !== undefined && bytes.length !== kind.width)
      throw new GattError(gattErrorCodes.wrongLength);
    set?.(kind.read(bytes) as Value);
  };
  return { read: () => kind.write(get() ?? ''), ...(set && { write }) };
}

export const textCharacteristic = (get: () => unknown, set?: (text: string) => void) =>
  valueCharacteristic(valueKinds.text, get, set);

export const withNotifications = (characteristic: Characteristic): Characteristic => ({
  ...characteristic,
  notifies: true,
});
