import { kinds, type ValueKind } from './values.ts';

/** Why a server refuses, by the numbers that every Bluetooth stack has. */
export const refusals = {
  unreadable: 2,
  unwritable: 3,
  notPaired: 5,
  unsupported: 6,
  wrongLength: 13,
  rejected: 128,
};

export class GattRefusal extends Error {
  readonly status: number;
  constructor(status: number) {
    super(`status=${status}`);
    this.status = status;
  }
}

export interface Characteristic {
  read?(): Buffer;
  write?(value: Buffer): void;
  /** Tells the phones that asked for it: when the value that can be read changes, or only what the server sends by itself. */
  notifies?: boolean;
}

/** By service and characteristic, each as its shortest form in upper case. */
export type Services = Record<string, Record<string, Characteristic>>;

const BASE_TAIL = '-0000-1000-8000-00805F9B34FB';

export function shorten(uuid: string): string {
  const upper = uuid.toUpperCase();
  return upper.length === 36 && upper.startsWith('0000') && upper.endsWith(BASE_TAIL)
    ? upper.slice(4, 8)
    : upper;
}

/** As phones report it. */
export const lengthen = (uuid: string) =>
  (uuid.length === 4 ? `0000${uuid}${BASE_TAIL}` : uuid).toLowerCase();

/** The maker's own services name their characteristics by four digits in their own id. */
export const ownService = (uuid: string, characteristics: Record<string, Characteristic>): Services => ({
  [uuid]: Object.fromEntries(
    Object.entries(characteristics).map(([id, characteristic]) => [
      uuid.slice(0, 4) + id + uuid.slice(8),
      characteristic,
    ]),
  ),
});

/** A value that is what `get` says, and can be changed where there is a `set`. */
export function heldAs<Value>(
  kind: ValueKind,
  get: () => unknown,
  set?: (value: Value) => void,
): Characteristic {
  const write = (bytes: Buffer) => {
    if (kind.width !== undefined && bytes.length !== kind.width) throw new GattRefusal(refusals.wrongLength);
    set?.(kind.read(bytes) as Value);
  };
  return { read: () => kind.write(get() ?? ''), ...(set && { write }) };
}

export const textOf = (get: () => unknown, set?: (text: string) => void) => heldAs(kinds.text, get, set);

export const notifying = (characteristic: Characteristic): Characteristic => ({
  ...characteristic,
  notifies: true,
});
