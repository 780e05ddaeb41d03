/*
 * Lists the start time, the duration and the peak temperature of a cook, and offers an export if
 * there is a graph. The session's details come from the store, the total time and the export
 * function from useGraphDetail, and the peak from the readings passed in by the graph above.
 * Whatever is missing appears as dashes, so the rows keep their places while data is absent.
 */
import { memo, useMemo } from 'react';
import { View } from 'react-native';
import { getTimeDifference } from '@/base/time/timestamps';
import { getPeak, type Reading } from '@/cooking/thermometer/graphs/data/sessionSamples';
import { useGraphDetail } from '@/cooking/thermometer/graphs/data/useGraphDetail';
import { formatTimeOfDay } from '@/i18n/dates';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Button } from '@/ui/design/controls/Button';
import { ListItem } from '@/ui/design/controls/ListItem';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

const UNKNOWN = '---';
const row = { hasBorder: false, hasPadding: false } as const;

interface Props {
  sessionId: string;
  /** In °F, from the graph above. They may include later readings than the cloud's data. */
  internalTemperatures: readonly Reading[];
}

export const CookSummary = memo(function CookSummary({ sessionId, internalTemperatures }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { spacing } = useTheme();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId }));
  // Without a stored session all of these are undefined, and the rows fall back to UNKNOWN instead
  // of failing.
  const { createdAt, timestamp, sessionName, targetTemp, restTime, removeTemp } = detail ?? {};
  const { totalCookTime, showGraph, isLoading, handleExportGraph } = useGraphDetail(sessionId);
  // Recomputed only when the array itself is replaced. Readings pushed into the same array would
  // neither render this memoised component again nor update the peak.
  const peakTemperature = useMemo(() => getPeak(internalTemperatures), [internalTemperatures]);
  // The || also rejects a total of 0, in which case the span between the session's createdAt and
  // timestamp is used. If that gives nothing either, the row shows UNKNOWN.
  const duration = totalCookTime || getTimeDifference(timestamp, createdAt);

  // The click is logged before the export starts, so it is recorded whatever becomes of the
  // export.
  function exportGraph() {
    logClick(SCREENS.THERMOMETER_ACTIVE_COOK, {
      component_name: ComponentNames.export_session_graph,
      component_content: 'active_cook',
      feature_code: 'export_session_graph',
      component_content_id: sessionId,
      extra_attributes: { createdAt },
    });
    // An empty session name is replaced as well as a missing one, so the export gets the
    // translated word for a manual cook as its name.
    handleExportGraph({ cookName: sessionName || t('manual'), targetTemp, restTime, removeTemp });
  }
  return (
    <View style={{ paddingHorizontal: spacing.sm }}>
      <ListItem
        {...row}
        title={t('cookStarted')}
        rightText={formatTimeOfDay(createdAt, i18n.language) || UNKNOWN}
      />
      <ListItem
        {...row}
        title={t('totalDuration')}
        rightText={duration ? t('time', { time: duration }) : UNKNOWN}
      />
      <ListItem
        {...row}
        title={t('peakTemp')}
        rightText={
          peakTemperature
            ? formatTemperature({ temp: peakTemperature, tempUnit, decimalPlaces: 1, shouldShowUnit: false })
            : UNKNOWN
        }
      />
      {showGraph && (
        <ListItem
          {...row}
          title={t('exportToSpreadsheet')}
          rightComponent={
            <Button variant="tertiaryOnSurface" size="mini" disabled={isLoading} onPress={exportGraph}>
              {t('export')}
            </Button>
          }
        />
      )}
    </View>
  );
});
