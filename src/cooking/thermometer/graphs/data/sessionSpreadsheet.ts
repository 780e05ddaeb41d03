import { FtoC } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { formatDateTime } from '@/base/time/timestamps';
import { i18n } from '@/i18n/i18n';
import type { SessionGraph } from '@/state/process/types';
import { getPeak, type Reading, readSeries, toNumber, toReading } from './sessionSamples';

export interface ExportedCook {
  cookName: string;
  /** In °F. */
  targetTemp?: number;
  /** In °F. */
  removeTemp?: number;
  /** In seconds. */
  restTime?: number;
}

interface Spreadsheet extends ExportedCook {
  sessionId: string;
  probeName: string | undefined;
  record: SessionGraph;
  unit: { symbol: string; tempUnit: TempUnit };
}

type Cell = string | number | undefined;

/**
 * Converts a value to a cell of a CSV file. Names that users have chosen must neither break the line nor become a
 * formula.
 */
function toCell(value: Cell): string {
  if (typeof value !== 'string') return value === undefined ? '' : String(value);
  const text = /^[=+\-@\t\r]/.test(value) ? `'${value}` : value;
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

const toLine = (cells: readonly Cell[]) => cells.map(toCell).join(',');

/** Returns a cook as a CSV file: first its settings, then a line for each sample. */
export function writeSpreadsheet({
  sessionId,
  cookName,
  probeName = '',
  record,
  unit,
  ...cook
}: Spreadsheet) {
  const t = i18n.bind('components', 'graphDetail');
  // Write "deg" instead of a degree sign. Many spreadsheet programs don't read the file as UTF-8, and would garble the
  // sign.
  const symbol = unit.symbol.replace('°', 'deg ');
  const convert = (reading: Reading) =>
    reading !== undefined && unit.tempUnit === TEMP_UNIT.CELSIUS ? FtoC(reading, 0) : reading;

  const targetTemperature = convert(cook.targetTemp);
  const removeTemperature = convert(cook.removeTemp);
  const peakTemperature = convert(getPeak(readSeries(record.internal_temp)));
  const totalCookTime = toNumber(record.total_elapsed_time?.at(-1));
  const [createdAtDate, createdAtTime] = formatDateTime(record.time?.[0] ?? '');
  const header = [
    t('sessionId', { sessionId }),
    t('title'),
    t('probeName', { probeName }),
    t('cookName', { cookName }),
    targetTemperature !== undefined && t('targetTemperature', { targetTemperature, symbol }),
    removeTemperature !== undefined && t('removeTemperature', { removeTemperature, symbol }),
    peakTemperature !== undefined && t('peakTemperature', { peakTemperature, symbol }),
    t('totalCookTime', { totalCookTime }),
    !!cook.restTime && t('restingTime', { restTime: cook.restTime }),
    t('createdAt', { createdAtDate, createdAtTime }),
  ].filter((line) => line !== false);

  const titles = [
    t('date'),
    t('time'),
    t('internalTemperature', { symbol }),
    t('ambientTemperature', { symbol }),
    t('tip1', { symbol }),
    t('tip2', { symbol }),
    t('tip3', { symbol }),
    t('tip4', { symbol }),
    t('elapsedTime'),
  ];
  const series = [
    record.internal_temp,
    record.ambient_temp,
    record.tip1_temp,
    record.tip2_temp,
    record.tip3_temp,
    record.tip4_temp,
  ];
  const rows = (record.time ?? []).map((time, index) => [
    ...formatDateTime(time),
    ...series.map((list) => convert(toReading(list?.[index]))),
    record.total_elapsed_time?.[index],
  ]);
  return [...header.map(toCell), '', '', toLine(titles), ...rows.map(toLine)].join('\n');
}

/**
 * Returns the name of the CSV file. The session's id comes from the cloud, so characters that could lead to another
 * folder are replaced.
 */
export function getSpreadsheetName(sessionId: string, startTime = ''): string {
  const start = startTime.replaceAll(':', '_').replace(/\..*$/s, '');
  // biome-ignore lint/suspicious/noControlCharactersInRegex: file names can't contain these characters
  return `SessionGraph_${sessionId}_${start}.csv`.replace(/[/\\\u0000-\u001f\u007f]/g, '_');
}
