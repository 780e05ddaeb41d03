/*
 * Turns the stored record of a cook into series for a detailed graph, and exports the same record
 * as a CSV file. The series pass through `readSeries`, while the export hands the raw record to
 * `writeSpreadsheet`, which does its own cleaning and unit conversion. The hook sends no request,
 * so without a record the series are empty.
 */
import { useCallback, useMemo } from 'react';
import { systemLog } from '@/base/log';
import { shareSheet } from '@/platform/share';
import { useAppSelector } from '@/state/access/hooks';
import { probeNameSelector } from '@/state/device/probeSelectors';
import { graphDataSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { getPeak, isDrawable, readSeries, toNumber } from './sessionSamples';
import { type ExportedCook, getSpreadsheetName, writeSpreadsheet } from './sessionSpreadsheet';

/**
 * Returns the measurements of a cook that the app has already requested from the cloud. Temperatures are in °F, times
 * in seconds.
 */
export function useGraphDetail(sessionId: string) {
  const record = useAppSelector((state) => graphDataSelector(state, { sessionId }));
  const probeAddress = record?.probe_address;
  const probeName = useAppSelector((state) => probeNameSelector(state, { probeAddress }));
  const { data: unit } = useTemperatureUnitSetting();

  const series = useMemo(() => {
    const internalTempDatasets = readSeries(record?.internal_temp);
    // Keeps one entry for each recorded time, so that an index means the same moment here and in
    // the readings.
    const timeDatasets = (record?.total_elapsed_time ?? []).map(Number);
    return {
      internalTempDatasets,
      ambientTempDatasets: readSeries(record?.ambient_temp),
      icTempDatasets: readSeries(record?.ic_temp),
      tip1TempDatasets: readSeries(record?.tip1_temp),
      tip2TempDatasets: readSeries(record?.tip2_temp),
      tip3TempDatasets: readSeries(record?.tip3_temp),
      tip4TempDatasets: readSeries(record?.tip4_temp),
      timeDatasets,
      peakTemperature: getPeak(internalTempDatasets),
      totalCookTime: toNumber(timeDatasets.at(-1)),
    };
  }, [record]);

  /** Never throws. Errors are logged. */
  const handleExportGraph = useCallback(
    async (cook: ExportedCook) => {
      // The unit may not be loaded yet, and the file can't be written without it. In that case
      // nothing is shared.
      if (!isDrawable(record) || !unit) return '';
      try {
        // The `await` is needed for a rejected share to reach the `catch`. The text is also built
        // inside the `try`, so an error there is logged too.
        await shareSheet.shareTextFile({
          name: getSpreadsheetName(sessionId, record.time?.[0]),
          type: 'text/csv',
          text: writeSpreadsheet({ ...cook, sessionId, probeName, record, unit }),
        });
      } catch (error) {
        systemLog.error('Graph Detail Export failed:', error);
      }
    },
    [record, unit, sessionId, probeName],
  );

  // `showGraph` and `isLoading` are independent: a record that is being requested again can still
  // be drawn, and both are false when there is no record.
  return {
    ...series,
    probeAddress,
    showGraph: isDrawable(record),
    isLoading: !!record?.loading,
    handleExportGraph,
  };
}
