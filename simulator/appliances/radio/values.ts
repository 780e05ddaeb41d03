/*
 * Translates values to and from the little-endian bytes that an appliance exchanges over
 * Bluetooth. Each kind pairs a `write` with the matching `read`, and `integer` builds the
 * whole-number kinds from a width and a sign.
 */
import { CommandFailure } from '../appliance.ts';

/** How a type of value is encoded. In commands, its `code` precedes the value. */
export interface ValueKind {
  code: number;
  /** Length in bytes. Undefined if it varies. */
  width?: number;
  write(value: unknown): Buffer;
  read(bytes: Buffer): unknown;
}

const integer = (code: number, width: number, isSigned = false): ValueKind => ({
  code,
  width,
  write(value) {
    const bytes = Buffer.alloc(width);
    // Fractions are rounded first, so 2.6 is sent as 3. Node throws a RangeError if the result
    // doesn't fit, such as 256 in one byte.
    bytes[isSigned ? 'writeIntLE' : 'writeUIntLE'](Math.round(Number(value)), 0, width);
    return bytes;
  },
  read: (bytes) => bytes[isSigned ? 'readIntLE' : 'readUIntLE'](0, width),
});

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new CommandFailure('A value is not valid JSON');
  }
}

export const valueKinds = {
  flag: {
    code: 1,
    width: 1,
    write: (value) => Buffer.from([value ? 1 : 0]),
    read: (bytes) => bytes[0] !== 0,
  },
  int8: integer(2, 1, true),
  uint8: integer(3, 1),
  int16: integer(4, 2, true),
  uint16: integer(5, 2),
  int32: integer(6, 4, true),
  uint32: integer(7, 4),
  float: {
    code: 10,
    width: 4,
    write(value) {
      const bytes = Buffer.alloc(4);
      bytes.writeFloatLE(Number(value));
      return bytes;
    },
    // Hides the imprecision of 32-bit floats: 0.1 would otherwise be read as 0.10000000149.
    read: (bytes) => Math.round(bytes.readFloatLE() * 100) / 100,
  },
  text: { code: 12, write: (value) => Buffer.from(String(value)), read: (bytes) => bytes.toString() },
  json: {
    code: 13,
    write: (value) => Buffer.from(JSON.stringify(value)),
    read: (bytes) => parse(bytes.toString()),
  },
  address: {
    code: 15,
    width: 6,
    write: (value) => Buffer.from(String(value).replaceAll(':', ''), 'hex'),
    // Spreads into an array, as mapping a Buffer would turn the strings back into bytes. Padding
    // keeps 5 as "05".
    read: (bytes) => [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join(':'),
  },
} satisfies Record<string, ValueKind>;
