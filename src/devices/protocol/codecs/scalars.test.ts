/*
 * Checks the conversion between JavaScript values and the bytes sent over Bluetooth, in both
 * directions. The tables for integers spell out the bytes, so a mistake made alike in reading and
 * writing would still show.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { systemLog } from '@/base/log';
import {
  byteFromInt,
  byteToHex,
  byteToInt,
  parseBytesData,
  parseJSON,
  writeBigInt64LE,
  writeBytesData,
} from './scalars';

afterEach(() => vi.restoreAllMocks());

const { SignedChar, UnsignedChar, SignedInt16, UnsignedInt16, SignedInt32, UnsignedInt32 } = DataTypeEnum;

// With an integer type the first byte is the lowest, without one it is the highest. The third byte
// of the `SignedInt16` case lies beyond the type's width and is ignored: 0xfffe is 65534, and
// 65534 - 65536 = -2.
test.each([
  [[0xff], SignedChar, -1],
  [[0xff], UnsignedChar, 255],
  [[0xff], undefined, 255],
  [[0x34, 0x12], UnsignedInt16, 0x1234],
  [[0x34, 0x12], undefined, 0x3412],
  [[0xfe, 0xff, 0x01], SignedInt16, -2],
  [[0xff, 0xff, 0xff, 0xff], UnsignedInt32, 2 ** 32 - 1],
  [[0x00, 0x00, 0x00, 0x80], SignedInt32, -(2 ** 31)],
])('%j as type %s is read as %i', (bytes, type, value) => {
  expect(byteToInt(bytes, type)).toBe(value);
});

// The integer is refused by a check of the width, the float by `DataView`, which throws the same
// kind of error when it reads past the end.
test('a number with too few bytes is refused', () => {
  expect(() => byteToInt([0x01], UnsignedInt16)).toThrow(RangeError);
  expect(() => parseBytesData({ bytes: [0, 0, 0], type: DataTypeEnum.SingleFloat })).toThrow(RangeError);
});

test.each([
  [-2, SignedInt16, [0xfe, 0xff]],
  [1, UnsignedInt32, [1, 0, 0, 0]],
  // Numbers that the type can't hold are changed to the nearest possible one. Otherwise the whole command would fail.
  [299.6, UnsignedInt16, [0x2c, 0x01]],
  [-1, UnsignedInt32, [0, 0, 0, 0]],
  [300, UnsignedChar, [0xff]],
  [-1, DataTypeEnum.SignedInt64, Array(8).fill(0xff)],
  [1, DataTypeEnum.String, []],
  [1, undefined, undefined],
])('%d as type %s is written as %j', (value, type, bytes) => {
  expect(byteFromInt(value, type)).toEqual(bytes);
});

// 2 ** 32 + 1 sets the first and the fifth byte. Bitwise operators would lose the fifth, because
// they work on 32 bits.
test('a time in ms fits into 64 bits', () => {
  expect(writeBigInt64LE(2 ** 32 + 1, true)).toEqual([1, 0, 0, 0, 1, 0, 0, 0]);
  const now = Date.UTC(2026, 11, 24, 18, 30, 15, 250);
  const view = new DataView(Uint8Array.from(writeBigInt64LE(now, true)).buffer);
  expect(view.getBigUint64(0, true)).toBe(BigInt(now));
});

// `Number('')` is 0, so without the check for blank texts an empty input would be written as a
// real zero.
test.each(['', 'hot', undefined, Number.NaN])('%j can’t be written as a number', (data) => {
  expect(() => writeBytesData({ data, type: DataTypeEnum.SingleFloat })).toThrow(TypeError);
});

const float = (value: number) => byteFromInt(value, DataTypeEnum.SingleFloat) ?? [];

// 64-bit integers can be written but not read, so they give undefined, as do unsupported types.
test.each([
  ['Boolean', [0x00], false],
  ['Boolean', [0x02], true],
  ['Boolean', [], false],
  ['SingleFloat', float(21.456), 21.46],
  ['SingleFloat', [0x00, 0x00, 0xc0, 0x7f], undefined],
  ['String', [0xc3, 0xa9], 'é'],
  ['JSONString', [0x5b, 0x31, 0x5d], [1]],
  ['MacAddress', [0xaa, 0xbb, 0xcc, 1, 2, 3], 'aa:bb:cc:01:02:03'],
  ['ByteArray', [0xaa, 0xbb, 0xcc, 1, 2, 3], 'aabbcc010203'],
  ['UnsignedInt64', [1, 2, 3, 4, 5, 6, 7, 8], undefined],
  ['DoubleFloat', [1, 2, 3, 4, 5, 6, 7, 8], undefined],
  ['Hex', [1], undefined],
  ['Buffer', [1], undefined],
] as const)('%s: %j is read as %j', (type, bytes, value) => {
  expect(parseBytesData({ bytes, type: DataTypeEnum[type] })).toEqual(value);
});

test('hexadecimal text has two digits per byte', () => {
  expect(byteToHex([])).toBe('');
  expect(byteToHex([0x0a])).toBe('0a');
});

test('a text that isn’t JSON appears neither in the log nor in the error', () => {
  const write = vi.spyOn(systemLog, 'error').mockImplementation(() => {});
  expect(() => parseJSON('{"pwd":"secret')).toThrow(/^Not JSON \(14 characters\)$/);
  expect(write).toHaveBeenCalledOnce();
  // Joining the arguments into one text covers the logged error as well as the message before it.
  expect(String(write.mock.lastCall)).not.toContain('secret');
});
