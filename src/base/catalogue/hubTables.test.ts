/*
 * Checks the hub's hand-written tables for mistakes that the compiler can't find, such as
 * duplicate numbers, values too large for their bytes and names that don't match. The expected
 * counts are fixed, so adding or removing an entry means changing the count here too.
 */
import { expect, test } from 'vitest';
import { invertCharacteristics } from './characteristics';
import { DataTypeEnum } from './dataTypes';
import { ATTRIBUTE_DATA, AttributeEnum, TV12NameToAttribute } from './hubAttributes';
import { CommandAPIResponse, TV12CommandRequest } from './hubCommands';
import { hubCharacteristics } from './hubProfile';

/**
 * Bytes per data type. The text types are missing because their length varies.
 */
const widths: Partial<Record<DataTypeEnum, number>> = {
  [DataTypeEnum.Boolean]: 1,
  [DataTypeEnum.SignedChar]: 1,
  [DataTypeEnum.UnsignedChar]: 1,
  [DataTypeEnum.UnsignedInt16]: 2,
  [DataTypeEnum.UnsignedInt32]: 4,
  [DataTypeEnum.SingleFloat]: 4,
  [DataTypeEnum.MacAddress]: 6,
};

const allDiffer = (numbers: readonly number[]) => new Set(numbers).size === numbers.length;

test('every name has its own characteristic', () => {
  // Two names on one characteristic would leave just one of them after the inversion.
  const names = Object.values(invertCharacteristics(hubCharacteristics)).flatMap((service = {}) =>
    Object.values(service),
  );
  // The profile lists 37 rows itself, so five have to come from the settings.
  expect(names).toHaveLength(42);
  expect(names.toSorted()).toEqual(Object.keys(hubCharacteristics).toSorted());
  // The short code F050 fills the last four digits of the first group.
  expect(hubCharacteristics.cloud_status.characteristic_uuid).toBe('9C6FF050-0420-41C1-BD98-7A015C45DC5A');
});

test.each([
  ['thermometer_command_request', 22],
  ['system_command_request', 9],
  ['ftp_command_request', 3],
] as const)('%s takes %i commands with ids of one byte', (characteristic, count) => {
  const ids = Object.values(TV12CommandRequest[characteristic]).map(({ command_id }) => command_id);
  expect(ids).toHaveLength(count);
  expect(allDiffer(ids)).toBe(true);
  expect(ids.every((id) => id >= 0 && id < 256)).toBe(true);
});

test('error codes are negative and fit into one byte', () => {
  const codes = Object.values(CommandAPIResponse);
  expect(allDiffer(codes)).toBe(true);
  // The range of a signed byte.
  expect(codes.every((code) => code < 0 && code >= -128)).toBe(true);
});

test('attributes and data types have unique numbers', () => {
  expect(allDiffer(Object.values(AttributeEnum))).toBe(true);
  // Attribute numbers have to fit into two bytes, so 65535 is the highest.
  expect(Math.max(...Object.values(AttributeEnum))).toBeLessThan(0x1_00_00);
  expect(allDiffer(Object.values(DataTypeEnum))).toBe(true);
  expect(Object.values(ATTRIBUTE_DATA).every(({ type }) => type < 256)).toBe(true);
});

test('each written field has its own name and the size of its type', () => {
  expect(Object.keys(TV12NameToAttribute)).toHaveLength(38);
  for (const [field, { attribute_id, size }] of Object.entries(TV12NameToAttribute)) {
    const { name, type } = ATTRIBUTE_DATA[attribute_id];
    expect(name).toBe(field);
    const isText = type === DataTypeEnum.String || type === DataTypeEnum.JSONString;
    // A type that is neither text nor in `widths` gives undefined and fails. The field's name is
    // the failure message.
    expect(isText || widths[type] === size, field).toBe(true);
  }
});
