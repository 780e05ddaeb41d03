import { memo, useState } from 'react';
import { View } from 'react-native';
import { systemLog } from '@/base/log';
import { StepTranslationKey } from '@/devices/cooks/liveActivity/steps';
import { liveActivities } from '@/platform/liveActivities';
import type { LiveActivityContentState } from '@/platform/liveActivities/types';
import { Button } from '@/ui/design/controls/Button';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeveloperPage } from './DeveloperPage';

const attributes = {
  probeModelVariant: 'TV12-PRC-04',
  deviceId: 'deviceId',
  probeAddress: 'probeAddress',
  sessionId: 'sessionId',
  clientId: 'clientId',
};

const flipIn = (remainingTime: number) => ({ translationKey: StepTranslationKey.STEP_FLIP, remainingTime });

const first = {
  targetTemp: 135,
  internalTemp: 77,
  ambientTemp: 77,
  remainingCookingTime: 100,
  nextStep: flipIn(100),
  progressBar: [
    [20, 0],
    [40, 0],
    [40, 0],
  ],
} satisfies Omit<LiveActivityContentState, 'updatedAt'>;

const later = {
  ...first,
  internalTemp: 100,
  ambientTemp: 300,
  nextStep: flipIn(30),
  progressBar: [
    [20, 100],
    [40, 45],
    [40, 0],
  ],
} satisfies typeof first;

const atNow = (content: typeof first): LiveActivityContentState => ({
  ...content,
  progressBar: content.progressBar as LiveActivityContentState['progressBar'],
  updatedAt: Math.floor(Date.now() / 1000),
});

/** Shows a made-up cook on the lock screen of an iPhone. */
const LiveActivityPlayground = memo(function LiveActivityPlayground() {
  const styles = useStyles();
  const [isEnabled] = useState(liveActivities.isLiveActivitiesEnabled);
  const [isFrequent] = useState(liveActivities.isFrequentUpdatesEnabled);
  const [activityId, setActivityId] = useState<string>();

  async function begin() {
    try {
      const result = await liveActivities.start(attributes, atNow(first));
      if (result) setActivityId(result.activityId);
      systemLog.info('LiveActivity result', result);
    } catch (error) {
      systemLog.error('LiveActivity error', error);
    }
  }
  async function change() {
    if (activityId)
      systemLog.info('LiveActivity update result: ', await liveActivities.update(activityId, atNow(later)));
  }
  async function stop() {
    if (activityId) systemLog.info('LiveActivity end result: ', await liveActivities.end(activityId));
  }
  return (
    <DeveloperPage title="Live Activity Playground">
      <View style={styles.column}>
        <Typography>{`Live Activities Enabled: ${isEnabled}`}</Typography>
        <Typography>{`Frequent Updates Enabled: ${isFrequent}`}</Typography>
        <Button variant="primary" onPress={begin}>
          Start Live Activity
        </Button>
        <Button variant="primary" onPress={change}>
          Update Live Activity
        </Button>
        <Button variant="primary" onPress={stop}>
          Stop Live Activity
        </Button>
      </View>
    </DeveloperPage>
  );
});
export default LiveActivityPlayground;

const useStyles = makeStyles(({ spacing }) => ({ column: { gap: spacing.sm } }));
