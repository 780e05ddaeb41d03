/*
 * Checks the conversion between a characteristic's bytes and the app's values, in both directions.
 * `convertFromHex` and `convertToHex` work by data type. `processBtReceiveData` then places a
 * decoded value in the right group of the appliance's record, using the name of the update.
 */
import { expect, test } from 'vitest';
import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { TV12NameToAttribute } from '@/base/catalogue/hubAttributes';
import { TV12CommandRequest } from '@/base/catalogue/hubCommands';
import { convertFromHex, convertToHex, processBtSendData } from './characteristicValues';
import { formatStringData, processBtReceiveData } from './receivedValues';
import { textToBytes } from './scalars';

// Empty bytes give undefined for a number but an empty list for probes. Numbers are read low byte
// first: 0xffffffe9 is 23 below 2^32, so -23. `null` is valid JSON, yet it is refused because a
// notification must be an object.
test('bytes are decoded by the type of their characteristic', () => {
  expect(convertFromHex([1, 2])).toEqual([]);
  expect(convertFromHex([], DataTypeEnum.UnsignedChar)).toBeUndefined();
  expect(convertFromHex(undefined, DataTypeEnum.ProbeData)).toEqual([]);
  expect(convertFromHex([0xe9, 0xff, 0xff, 0xff], DataTypeEnum.SignedInt32)).toBe(-23);
  expect(convertFromHex(textToBytes('{"system_alert":2}'), DataTypeEnum.Notification)).toEqual({
    system_alert: 2,
  });
  expect(() => convertFromHex(textToBytes('null'), DataTypeEnum.Notification)).toThrow(SyntaxError);
});

// Absent values, including NaN, give no bytes at all, rather than a text such as "undefined".
test.each([
  [1, 'String', [0x31]],
  [true, 'Boolean', [0x01]],
  ['0a0b', 'Hex', [0x0a, 0x0b]],
  [[7, 8], 'Buffer', [7, 8]],
  [Number.NaN, 'SignedInt16', []],
  [undefined, 'String', []],
] as const)('%j as %s is written as %j', (data, type, bytes) => {
  expect(convertToHex({ data, type: DataTypeEnum[type] })).toEqual(bytes);
});

// Of the 17 bytes, the address takes 10, a header of 4 and a value of 6, which leaves 7 for the
// command itself. A request ID of 0 counts as missing.
test('a command can only be encoded with its type, the attributes and a request ID', () => {
  const command = {
    data: [{ address: 'aa:bb:cc:01:02:03' }],
    type: DataTypeEnum.ThermometerCommandRequest,
    commandType: TV12CommandRequest.thermometer_command_request['register-probe'],
    nameToAttribute: TV12NameToAttribute,
  };
  expect(convertToHex({ ...command, requestId: 5 })).toHaveLength(17);
  expect(() => convertToHex({ ...command, requestId: 0 })).toThrow(TypeError);
  expect(() => convertToHex({ data: [], type: DataTypeEnum.ProbeData })).toThrow(TypeError);
});

test('some values are written as JSON', () => {
  expect(processBtSendData('set_wifi_network', { ssid: 'Home' })).toBe('{"ssid":"Home"}');
  expect(processBtSendData('wifi_mode', 1)).toBe(1);
});

// Only plain decimal numbers are converted. 90071992547409931 is above 2^53 and would lose its
// last digits as a number, so it stays a text, as do hexadecimal and exponent forms.
test.each([
  ['12', 12],
  [' -1.5 ', -1.5],
  ['', 0],
  [true, 1],
  ['0x1F', '0x1F'],
  ['1e5', '1e5'],
  ['90071992547409931', '90071992547409931'],
  ['1.10.0', '1.10.0'],
  [undefined, undefined],
])('the value %j is stored as %j', (value, storedValue) => {
  expect(formatStringData(value)).toBe(storedValue);
});

// Names, serial numbers and versions stay texts, because '007' would become 7 and '1.10' would
// become 1.1. This depends on the field, not the group: `generation` is converted although it also
// belongs to `device`. An undefined `cloud_status` says nothing about the connection, so
// `is_wifi_connected` isn't set.
test.each([
  ['temp_unit', '1', { system: { temp_unit: 1 } }],
  ['mute', true, { audio: { mute: 1 } }],
  ['progress_percent', '40', { ota_session: { progress_percent: 40 } }],
  ['device_name', '007', { device: { device_name: '007' } }],
  ['serial_number', '00123', { device: { serial_number: '00123' } }],
  ['manifest_version', '1.10', { device: { manifest_version: '1.10' } }],
  ['generation', '2', { device: { generation: 2 } }],
  ['user_id', '', { user: { user_id: 0 } }],
  ['user_name', '', { user: { user_name: '' } }],
  ['cloud_status', -23, { status: { cloud_status: -23 }, is_wifi_connected: 0 }],
  ['cloud_status', '1', { status: { cloud_status: 1 }, is_wifi_connected: 1 }],
  ['cloud_status', undefined, { status: { cloud_status: undefined } }],
  ['network_info', '{"ssid":"Home"}', { network: { ssid: 'Home' } }],
  ['operating_state', '{"operating_state":4}', { state: { operating_state: 4 } }],
  ['scanned_network', '{"scanned":[]}', { scanned_network: { scanned: [] } }],
  ['docked_list', [{ address: 'A' }, { address: 'B' }], { docked_list: ['A', 'B'] }],
  ['session_probe_list', [{ session_id: 'x' }], { session_probe_list: [{ session_id: 'x' }] }],
])('%s with the value %j changes the record by %j', (update, value, device) => {
  expect(processBtReceiveData(update, value)).toEqual(device);
});

// '5' parses as JSON, but stored as `network` it would wipe out the fields of that group.
test('a plain value never replaces a group of the record', () => {
  expect(() => processBtReceiveData('network_info', '5')).toThrow(SyntaxError);
});
