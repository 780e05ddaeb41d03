/*
 * Fills half of the screen's height with one of three views of a recipe's cooker: an icon while it
 * is disconnected, a muted video of its stage, or else a countdown. The recipe's ID leads to the
 * device's ID, which leads to the videos and the release setting. The timer at index 0 supplies
 * both the stage that picks the video and the times of the countdown.
 */
import { Suspense } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import { pressureReleaseSelector, videoArraySelector } from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { LegacyVideo } from '@/ui/shared/video/lazyVideos';
import { getMagicStackVideo } from './applianceStage';
import { DisconnectedIcon } from './DisconnectedAppliance';
import { Timer } from './Timer';

/** Shows what the cooker is doing for the recipe: a video, or the remaining time. */
export function MagicStack({ recipeId }: { recipeId: string }) {
  const { deviceWidth, deviceHeight } = useDimensions();
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const videoArray = useAppSelector((state) => videoArraySelector(state, { deviceId }));
  const presRelease = useAppSelector((state) => pressureReleaseSelector(state, { deviceId }));
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { recipeId }));
  const phase = useAppSelector(
    (state) => displayActiveTimerSelector(state, { recipeId, index: 0 })?.multiStep,
  );
  // The checks compare with undefined because a release setting or phase of 0 must still count as
  // present. If an input is missing, the empty result makes `Stage` show the countdown.
  const video =
    videoArray && presRelease !== undefined && phase !== undefined
      ? getMagicStackVideo({ videoArray, presRelease, operatingState: phase })
      : '';
  const size = { width: deviceWidth, height: deviceHeight / 2 };
  return (
    <View style={[size, { alignItems: 'center', justifyContent: 'center' }]}>
      <Stage video={video} isConnected={isConnected} recipeId={recipeId} size={size} />
    </View>
  );
}

interface StageProps {
  video: string;
  isConnected: boolean;
  recipeId: string;
  size: { width: number; height: number };
}

function Stage({ video, isConnected, recipeId, size }: StageProps) {
  // Show only the icon, since the texts below explain that the cooker is disconnected.
  if (!isConnected) return <DisconnectedIcon />;
  if (!video) return <MagicStackBigTimer recipeId={recipeId} />;
  return (
    <Suspense fallback={null}>
      <LegacyVideo source={{ uri: video }} paused={false} muted={true} {...size} />
    </Suspense>
  );
}

function MagicStackBigTimer({ recipeId }: { recipeId: string }) {
  const timer = useAppSelector((state) => displayActiveTimerSelector(state, { recipeId, index: 0 }));
  // Without a timer, `Timer` gets 0 for both values. Their quotient is NaN, which `Ring` turns
  // into an empty share.
  const { pause, endTimestamp = 0, frozenRemainingTime = 0, duration = 0 } = timer ?? {};
  // The clock is only requested while a timer runs, since a paused one shows its frozen time
  // whatever the current time is.
  const now = useActiveClock(timer && !pause) ?? Date.now();
  // In milliseconds: an end at 90,000 and a current time of 30,000 leave 60,000, shown as 60
  // seconds. After the end the result is negative, which `Timer` shows as `0 sec`.
  const left = pause ? frozenRemainingTime : endTimestamp - now;
  return <Timer total={Math.round(duration / 1000)} current={timer ? Math.round(left / 1000) : 0} />;
}
