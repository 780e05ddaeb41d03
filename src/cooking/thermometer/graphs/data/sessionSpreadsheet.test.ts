/*
 * Checks the exported CSV text line by line, and the name of its file. `write` fills in a default
 * cook, applies a test's changes and splits the result, so a test can compare whole lines. The
 * cases cover optional header lines, units, invalid readings and names with special characters.
 */
import { expect, test, vi } from 'vitest';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { getSpreadsheetName, writeSpreadsheet } from './sessionSpreadsheet';

const fahrenheit = { symbol: '°F', tempUnit: TEMP_UNIT.FAHRENHEIT };
const celsius = { symbol: '°C', tempUnit: TEMP_UNIT.CELSIUS };
/**
 * The empty `tip1_temp` and the absent lists of the other tips both have to give empty cells, so
 * that the elapsed time stays in its column.
 */
const record = {
  time: ['2024-05-01T12:00:00.000Z', '2024-05-01T12:00:05.000Z'],
  total_elapsed_time: [0, 5],
  internal_temp: [60, 72.5],
  ambient_temp: [70, 70],
  tip1_temp: [],
};
const cook = { sessionId: 'S1', cookName: 'Roast', probeName: 'Probe 1', record, unit: fahrenheit };

const write = (changes: Partial<Parameters<typeof writeSpreadsheet>[0]>) => {
  // The expected dates and times are in UTC, whatever the time zone of the machine.
  vi.stubEnv('TZ', 'UTC');
  return writeSpreadsheet({ ...cook, ...changes }).split('\n');
};

test('a cook as a spreadsheet', () => {
  // A rest time of 0 and the missing target and removal temperatures leave out their header lines.
  expect(write({ restTime: 0 })).toEqual([
    'Session ID: S1',
    'Torvel Probe Data',
    'Probe Name: Probe 1',
    'Cook Name: Roast',
    'Peak temperature: 72.5 (deg F)',
    'Total cook time: 5s',
    'Created at: 05/01/2024 12:00:00 PM',
    '',
    '',
    'Date,Time,Internal Temperature (deg F),Ambient Temperature (deg F),Tip 1 (deg F),Tip 2 (deg F),Tip 3 (deg F),Tip 4 (deg F),Elapsed Time',
    '05/01/2024,12:00:00 PM,60,70,,,,,0',
    '05/01/2024,12:00:05 PM,72.5,70,,,,,5',
  ]);
});

test('temperatures are in the user’s unit, and negative ones aren’t treated as formulas', () => {
  // 14 °F is -10 °C. It must stay a plain number: `toCell` puts an apostrophe only before strings
  // that start with a minus sign.
  const frozen = { ...record, internal_temp: [14, null] as number[] };
  const lines = write({ targetTemp: 145, removeTemp: 140, restTime: 600, record: frozen, unit: celsius });
  expect(lines).toEqual(
    expect.arrayContaining([
      'Target temperature: 63 (deg C)',
      'Remove from heat temperature: 60 (deg C)',
      'Resting time: 10m',
      '05/01/2024,12:00:00 PM,-10,21,,,,,0',
      '05/01/2024,12:00:05 PM,,21,,,,,5',
    ]),
  );
});

test('an invalid reading isn’t the peak, and a cook can take nine hours', () => {
  // 30,000 is dropped as a reading, so its cell is empty and the peak falls back to 60. The 32,400
  // s are 9 × 3600.
  const long = { ...record, internal_temp: [60, 30_000], total_elapsed_time: [0, 32_400] };
  expect(write({ record: long })).toEqual(
    expect.arrayContaining([
      'Peak temperature: 60 (deg F)',
      'Total cook time: 9h',
      '05/01/2024,12:00:05 PM,,70,,,,,32400',
    ]),
  );
});

test.each([
  ['Chicken, whole', '"Cook Name: Chicken, whole"'],
  ['The "big" one', '"Cook Name: The ""big"" one"'],
  ['x,=HYPERLINK(1)', '"Cook Name: x,=HYPERLINK(1)"'],
])('the name %s stays in its cell', (cookName, line) => {
  // The header line is a single cell. Without the quotes, the comma in the third name would start
  // a new cell with `=`.
  expect(write({ cookName })).toContain(line);
});

test.each([
  ['S1', '2024-05-01T12:00:00.000Z', 'SessionGraph_S1_2024-05-01T12_00_00.csv'],
  ['../../S\\1', '', 'SessionGraph_.._.._S_1_.csv'],
])('name of the file for session %s', (sessionId, start, name) => {
  // Colons and slashes become underscores, and the start time is cut at its first dot. Dots in the
  // session's id stay, which is harmless to the path once no slash is left.
  expect(getSpreadsheetName(sessionId, start)).toBe(name);
});
