/*
 * Checks the codecs for attribute records, command frames and responses against literal bytes and
 * by writing values and reading them back. The helpers buildCommand and records share the hub's
 * attribute table and the renames for commands; the first adds a frame header, the second returns
 * bare records that can go straight into processBLEData. Responses are put together by
 * createResponse, since the code under test can only read them. Many cases cover input at the
 * limits: empty, too long, cut off or unknown.
 */
import { expect, test } from 'vitest';
import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import {
  ATTRIBUTE_DATA,
  AttributeEnum,
  commandFieldRenames,
  probeFieldRenames,
  TV12NameToAttribute,
} from '@/base/catalogue/hubAttributes';
import {
  FTPCommandAPIEnum,
  SystemCommandAPIEnum,
  ThermometerCommandAPIEnum,
  TV12CommandRequest,
} from '@/base/catalogue/hubCommands';
import type { Fields } from '../types';
import { processBLEData, writeAttributeData, writeAttributeRecords } from './attributeRecords';
import {
  processAttributeToHex,
  processFileTransferToHex,
  processFtpServiceResponse,
  processServiceResponse,
  processSystemServiceResponse,
  processSystemToHex,
  processThermometerServiceResponse,
} from './frames';
import { textToBytes } from './scalars';

const requestId = 123456789;
/**
 * The request ID 123456789 is 0x075bcd15, and its lowest byte is sent first.
 */
const REQUEST_ID = [0x15, 0xcd, 0x5b, 0x07];
const { thermometer_command_request: thermometer } = TV12CommandRequest;

const buildCommand = (...values: Fields[]) =>
  processAttributeToHex({
    commandType: thermometer['cancel-session'],
    values,
    nameToAttribute: TV12NameToAttribute,
    requestId,
    option: { patchKey: commandFieldRenames },
  });

/**
 * Returns the records without the header of a command, because processBLEData would take the
 * header for a part of the first record.
 */
const records = (...values: Fields[]) =>
  writeAttributeRecords({ values, nameToAttribute: TV12NameToAttribute, patchKey: commandFieldRenames });

test('a command contains its fields as attribute records', () => {
  // The payload length of 7 is made up of the attribute ID (2), the data type (1), the length of
  // the text (1) and the three letters of the text.
  expect(buildCommand({ session_id: 'abc' })).toEqual([
    ThermometerCommandAPIEnum.CancelSession,
    ...REQUEST_ID,
    ...[0x07, 0x00],
    ...[AttributeEnum.SessionId, 0x00],
    DataTypeEnum.String,
    3,
    ...[0x61, 0x62, 0x63],
  ]);
});

test('fields without a value take no bytes', () => {
  // Covers the three kinds of missing value: undefined, NaN and null. The second, empty record
  // must not leave any bytes either, so the payload length is 0.
  const empty = { session_id: undefined, target_temp: Number.NaN, timer: null };
  expect(buildCommand(empty, {})).toEqual([ThermometerCommandAPIEnum.CancelSession, ...REQUEST_ID, 0, 0]);
});

test('a field that the hub doesn’t know makes the command fail', () => {
  expect(() => buildCommand({ session_id: 'abc', cooking_state_notifications: [] })).toThrow(/cooking_state/);
});

test('every field can be read again after it was written', () => {
  // Mixes texts, numbers, a boolean, an address, a nested condition and a list, so that different
  // data types pass through the writer and the reader.
  const rule = {
    session_id: 'b7e1',
    notification_id: 'flip',
    notification_category: 1,
    description: 'Retourner à mi-cuisson',
    condition: { internal_temp: { gte: 93.75 } },
    audio_clips: ['flip_{probe_number}.mp3'],
    trigger_start: 10,
    ignore_on_start: true,
    target_temp: 135.5,
    address: 'aa:bb:cc:01:02:03',
    recipe_id: 4021,
  };
  const [read] = processBLEData({ bytes: records(rule), delimiter: 'notification_id' });
  // The reader gets no renames here, so it returns the hub's names. The expected fields have to be
  // renamed in the same way as they were for writing.
  const written = Object.entries(rule).map(([field, value]) => [
    (commandFieldRenames as Record<string, string>)[field] ?? field,
    value,
  ]);
  // The recipe ID is written from a number but read as a text.
  expect(read).toEqual({ ...Object.fromEntries(written), recipe_id: '4021' });
});

/**
 * Each é takes two bytes in UTF-8, so this text has 400 bytes.
 */
const longText = 'é'.repeat(200);

test('values that are longer than 255 bytes are cut, left out or refused', () => {
  const [rule] = processBLEData({
    bytes: records({
      notification_id: 'x',
      description: `a${longText}`,
      image: longText,
      audio_clips: [longText],
    }),
    delimiter: 'notification_id',
  });
  // The leading letter makes the limit fall between two characters: 1 + 127 × 2 is exactly 255
  // bytes. The image and the list of clips are missing because a shortened one would be useless,
  // while a shortened description can still be read.
  expect(rule).toEqual({ notification_id: 'x', notification_description: `a${'é'.repeat(127)}` });
  // Session IDs and conditions are refused with an error and not dropped silently, since the
  // command would mean something else without them.
  expect(() => records({ session_id: longText })).toThrow(RangeError);
  expect(() => records({ condition: { internal_temp: longText } })).toThrow(RangeError);
});

test('a list of bytes is padded with zeros to the number of its digits', () => {
  // The four digits make two bytes, and two zeros fill the rest up to the size of 4.
  const value = { data: '0aff', size: 4, type: DataTypeEnum.ByteArray };
  expect(writeAttributeData(value)).toEqual([0x0a, 0xff, 0, 0]);
});

const A = 'aa:00:00:00:00:01';
const B = 'bb:00:00:00:00:02';

test.each<[string, Fields[], Fields[]]>([
  [
    'each address begins a new record',
    [
      { address: A, internal_temp: 100 },
      { address: B, internal_temp: 90 },
    ],
    [
      { address: A, internal_temp: 100 },
      { address: B, internal_temp: 90 },
    ],
  ],
  ['records without an address are dropped', [{ internal_temp: 100 }, { internal_temp: 90 }], []],
  ['a later value replaces a 0', [{ address: A, type: 0 }, { type: 2 }], [{ address: A, type: 2 }]],
  ['no bytes result in no records', [], []],
])('%s', (_, written, read) => {
  const option = { patchKey: probeFieldRenames };
  // A record without the delimiter continues the one before it. That is why the type 2 ends up in
  // the record of address A, and why readings before the first address have nowhere to go.
  expect(processBLEData({ bytes: records(...written), delimiter: 'address', option })).toEqual(read);
});

test('unknown attributes are skipped', () => {
  // The attribute ID 0xffff isn't in the table, but the record still states its length of 2. The
  // reader needs that length to find the start of the next record.
  const unknown = [0xff, 0xff, DataTypeEnum.String, 2, 0x41, 0x42];
  const bytes = [...unknown, ...records({ session_id: 'abc' }), ...unknown];
  expect(processBLEData({ bytes, delimiter: 'session_id' })).toEqual([{ session_id: 'abc' }]);
});

test('in a notification that is cut off, a description is shortened, a version is left out, and an ID is refused', () => {
  const bytes = records({ session_id: 'abc', description: 'Retourner' });
  // Removes the last four of the nine letters, while the record still announces nine. The reader
  // has to make do with the five that are left.
  const cut = { bytes: bytes.slice(0, -4), delimiter: 'session_id' };
  expect(processBLEData(cut)).toEqual([{ session_id: 'abc', notification_description: 'Retou' }]);
  // Announces five bytes but contains two. Half a version number could be mistaken for a different
  // version, so the field must be missing from the result.
  const version = [AttributeEnum.FirmwareRevision, 0, DataTypeEnum.String, 5, 0x32, 0x2e];
  const reading = {
    bytes: [...records({ address: A, internal_temp: 150 }), ...version],
    delimiter: 'probe_address',
  };
  expect(processBLEData(reading)).toEqual([{ probe_address: A, internal_temp: 150 }]);
  // Leaves 'abcd' of the ID 'abcdef'. Accepting it would assign the data to a different session.
  const brokenId = records({ address: A, session_id: 'abcdef' }).slice(0, -2);
  expect(() => processBLEData({ bytes: brokenId, delimiter: 'session_id' })).toThrow(/session_id/);
});

// The time is an integer of eight bytes with the lowest first, so its six bytes are followed by
// two zeros. A language passed to 'get-language' must not get into the payload.
test.each([
  ['set-epoch-time', { epochTime: 0x01_02_03_04_05_06 }, [6, 5, 4, 3, 2, 1, 0, 0]],
  ['set-language', { language: 'fr-CA' }, textToBytes('fr-CA')],
  ['set-language', {}, []],
  ['get-language', { language: 'fr-CA' }, []],
  ['factory-reset', undefined, []],
] as const)('encodes the system command %s with %j', (name, value, payload) => {
  const commandType = TV12CommandRequest.system_command_request[name];
  // Keeps undefined as it is, so that commands are also tested without any list of values.
  const frame = processSystemToHex({ commandType, values: value && [value], requestId });
  expect(frame).toEqual([commandType.command_id, ...REQUEST_ID, payload.length, 0, ...payload]);
});

// The block loses its first two characters, and the single digit 7 at the end is dropped because
// it doesn't make a whole byte.
test.each([
  ['file_write_start', { fileInfoBuffer: [1, 2, 3] }, [1, 2, 3]],
  ['file_write_transfer', { dataBlock: '0x0102ff7' }, [1, 2, 0xff]],
  ['file_write_transfer', { dataBlock: '' }, []],
  ['file_write_end', undefined, []],
] as const)('encodes the file command %s with %j', (name, value, payload) => {
  const commandType = TV12CommandRequest.ftp_command_request[name];
  const frame = processFileTransferToHex({ commandType, values: value && [value], requestId });
  // Skips the command ID (1 byte) and the request ID (4 bytes), so the comparison begins at the
  // payload length.
  expect(frame.slice(5)).toEqual([payload.length, 0, ...payload]);
});

/**
 * Masking stores a negative code as one byte: -1 becomes 0xff. The length can be set apart from
 * the data to imitate a response that announces more than it contains. It must stay below 256, as
 * its high byte is fixed at 0.
 */
const createResponse = (commandId: number, code: number, data: number[] = [], length = data.length) => [
  commandId,
  ...REQUEST_ID,
  code & 0xff,
  length,
  0,
  ...data,
];

const { GetProbeAttributes, StartSession, UpdateSession, GetCookingStateNotification } =
  ThermometerCommandAPIEnum;

// The last three cases return just the header, each for a different reason: no data, a negative
// code, or a command without a rule for records.
test.each([
  ['a probe', GetProbeAttributes, 0, records({ address: A }), [{ address: A }]],
  ['a started session', StartSession, 0, records({ session_id: 'abc' }), [{ session_id: 'abc' }]],
  [
    'a rule',
    GetCookingStateNotification,
    0,
    records({ notification_id: 'flip', timer: 300 }),
    [{ notification_id: 'flip', timer: 300 }],
  ],
  ['no data', GetProbeAttributes, 0, [], undefined],
  ['an error', GetProbeAttributes, -1, records({ address: A }), undefined],
  ['data, although its command returns none', UpdateSession, 0, records({ session_id: 'abc' }), undefined],
])('decodes a response of the thermometer with %s', (_, commandId, responseCode, bytes, data) => {
  const response = processThermometerServiceResponse(createResponse(commandId, responseCode, bytes));
  // toEqual treats an undefined field like a missing one, so the cases without data match a
  // response that has no data field.
  expect(response).toEqual({ commandId, requestId, responseCode, data });
});

test('decodes the responses of the other services', () => {
  const language = createResponse(SystemCommandAPIEnum.GetLanguage, 0, textToBytes('fr-CA'));
  expect(processSystemServiceResponse(language).data).toEqual({ language: 'fr-CA' });
  const refusedResponse = processFtpServiceResponse(
    createResponse(FTPCommandAPIEnum.FileWriteStart, -7, [], 9),
  );
  // The announced length of 9 has no bytes behind it. It must neither cause an error nor appear in
  // the result.
  expect(refusedResponse).toEqual({
    commandId: FTPCommandAPIEnum.FileWriteStart,
    requestId,
    responseCode: -7,
  });
  expect(processThermometerServiceResponse([])).toEqual({});
  // A type that isn't a command response gets the default decoder. Its three undefined fields
  // count as an empty object for toEqual.
  expect(processServiceResponse[DataTypeEnum.String]?.([1])).toEqual({});
});

test('the names of the hub’s attributes are unique', () => {
  const names = Object.values(ATTRIBUTE_DATA).map(({ name }) => name);
  // A Set keeps one copy of each name, so a duplicate would make it smaller than the list.
  expect(new Set(names).size).toBe(names.length);
});
