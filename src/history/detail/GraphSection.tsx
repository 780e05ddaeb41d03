/*
 * Decides what stands in the graph's place on the page of a past cook: a load failure, the graph
 * with a notice about its remaining time, a tip that there is none, or nothing. The checks run in
 * that order and combine the state of the graph with the days left, which the caller computes. The
 * datasets come ready from the caller and are handed to TemperatureGraph unchanged.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { config } from '@/base/config';
import type { useGraphDetail } from '@/cooking/thermometer/graphs/data/useGraphDetail';
import { TemperatureGraph } from '@/history/graph/TemperatureGraph';
import { getModelNumber } from '@/history/records/cardTexts';
import type { CookRecord } from '@/history/records/historyData';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { OnOffSwitch } from '@/ui/design/legacy/OnOffSwitch';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Tips } from '@/ui/shared/cards/Tips';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { getRetentionNotice } from './retention';

interface Props {
  record: CookRecord;
  /**
   * Derived from the hook, so a change to its result shows up here as a type error.
   */
  graph: ReturnType<typeof useGraphDetail>;
  /** Number of days until the cloud deletes the graph. */
  remainingDays: number;
  /**
   * Present when loading the graph failed; it is spread into LoadFailure as it is.
   */
  failure?: RetryState;
}

/** Shows the cook's temperature graph and how long it is available, or why there is none. */
export function GraphSection({ record, graph, remainingDays, failure }: Props) {
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { t } = useTranslation('screens', { keyPrefix: 'cookingHistory' });
  const styles = useStyles();
  // Only the switch below changes this, and it is drawn only when ENV is DEV. In other
  // environments it stays false, and the datasets of the single sensors are not passed on.
  const [showMultiSensor, setMultiSensor] = useState(false);
  // A failure matters only while the graph can still exist. With a failure and 0 days left, the
  // code falls through to the next check, because trying again can't bring back a deleted graph.
  if (failure && remainingDays > 0) return <LoadFailure {...failure} />;
  // Only thermometer models get the tip. For other appliances the section is left out without a
  // word.
  if (!graph.showGraph || remainingDays <= 0) {
    return thermometerTypes.includes(getModelNumber(record)) ? <NoGraph /> : null;
  }
  // The number of days is above 0 from here on. Icon, color and text come from one call, so they
  // match each other.
  const notice = getRetentionNotice(remainingDays);
  // Spreading false adds no props, so with the switch off the sensor temperatures are absent from
  // the graph's props.
  return (
    <View style={styles.section}>
      {config.ENV === 'DEV' && (
        <View style={styles.switch}>
          <OnOffSwitch
            label={t('multiSensor')}
            isOn={showMultiSensor}
            onToggle={() => setMultiSensor(!showMultiSensor)}
          />
        </View>
      )}
      <TemperatureGraph
        tempUnit={tempUnit}
        targetTemp={record.data.target_temp}
        internalTemperatures={graph.internalTempDatasets}
        ambientTemperatures={graph.ambientTempDatasets}
        {...(showMultiSensor && {
          icTemperatures: graph.icTempDatasets,
          tip1Temperatures: graph.tip1TempDatasets,
          tip2Temperatures: graph.tip2TempDatasets,
          tip3Temperatures: graph.tip3TempDatasets,
          tip4Temperatures: graph.tip4TempDatasets,
        })}
        times={graph.timeDatasets}
        showMultiSensor={showMultiSensor}
        hasAnimation={true}
      />
      <View style={styles.notice}>
        <DeprecatedIcon name={notice.icon} size={16} color={notice.color} />
        <Typography variant="caption" color={notice.color} style={styles.words}>
          {notice.text}
        </Typography>
      </View>
    </View>
  );
}

function NoGraph() {
  const { t } = useTranslation('screens', { keyPrefix: 'cookingHistory' });
  // The tip and the dialog take their texts from different namespaces, hence the second translate
  // function.
  const { t: explain } = useTranslation('portal', { keyPrefix: 'noGraphModal' });
  const styles = useStyles();
  // The dialog is shown through the portal and its button closes it, so this component needs no
  // open state.
  const open = () =>
    modalPortal.show('InfoModal', {
      title: explain('title'),
      description: explain('description'),
      buttons: [{ text: explain('button'), closeOnPress: true }],
    });
  return (
    <View style={styles.tip}>
      <Tips icon="infoSquare" content={t('noGraph')} activeOpacity={0.8} onPress={open} />
    </View>
  );
}

/**
 * In React Native a text in a row doesn't shrink by default. flexShrink on words makes a long
 * notice wrap beside its icon instead of running out of the row.
 */
const useStyles = makeStyles(({ spacing }) => ({
  section: { paddingVertical: spacing.sm, gap: spacing.s },
  switch: { flexDirection: 'row', justifyContent: 'center' },
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
  },
  words: { flexShrink: 1 },
  tip: { padding: spacing.sm },
}));
