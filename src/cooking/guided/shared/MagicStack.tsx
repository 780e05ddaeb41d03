import { Suspense } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import { pressureReleaseSelector, videoArraySelector } from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { LegacyVideo } from '@/ui/shared/video/lateVideos';
import { getMagicStackVideo } from './applianceStage';
import { LostIcon } from './LostAppliance';
import { Timer } from './Timer';

/** What the cooker is doing for the recipe: a film of it, or how long it takes. */
export function MagicStack({ recipeId }: { recipeId: string }) {
  const { deviceWidth, deviceHeight } = useDimensions();
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const videoArray = useAppSelector((state) => videoArraySelector(state, { deviceId }));
  const presRelease = useAppSelector((state) => pressureReleaseSelector(state, { deviceId }));
  const isHeard = useAppSelector((state) => isRecipeHeardSelector(state, { recipeId }));
  const phase = useAppSelector(
    (state) => displayActiveTimerSelector(state, { recipeId, index: 0 })?.multiStep,
  );
  const video =
    videoArray && presRelease !== undefined && phase !== undefined
      ? getMagicStackVideo({ videoArray, presRelease, operatingState: phase })
      : '';
  const size = { width: deviceWidth, height: deviceHeight / 2 };
  return (
    <View style={[size, { alignItems: 'center', justifyContent: 'center' }]}>
      <Stage video={video} isHeard={isHeard} recipeId={recipeId} size={size} />
    </View>
  );
}

interface StageProps {
  video: string;
  isHeard: boolean;
  recipeId: string;
  size: { width: number; height: number };
}

function Stage({ video, isHeard, recipeId, size }: StageProps) {
  // The texts below say what is the matter.
  if (!isHeard) return <LostIcon />;
  if (!video) return <MagicStackBigTimer recipeId={recipeId} />;
  return (
    <Suspense fallback={null}>
      <LegacyVideo source={{ uri: video }} paused={false} muted={true} {...size} />
    </Suspense>
  );
}

function MagicStackBigTimer({ recipeId }: { recipeId: string }) {
  const timer = useAppSelector((state) => displayActiveTimerSelector(state, { recipeId, index: 0 }));
  const { pause, endTimestamp = 0, frozenRemainingTime = 0, duration = 0 } = timer ?? {};
  const now = useActiveClock(timer && !pause) ?? Date.now();
  const left = pause ? frozenRemainingTime : endTimestamp - now;
  return <Timer total={Math.round(duration / 1000)} current={timer ? Math.round(left / 1000) : 0} />;
}
