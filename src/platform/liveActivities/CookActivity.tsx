import type * as Views from '@expo/ui/swift-ui';
import type * as Modifiers from '@expo/ui/swift-ui/modifiers';
import type { LiveActivityEnvironment, LiveActivityLayout } from 'expo-widgets';
import type { LiveActivityContentState } from './types';

// iOS runs the function below apart from the app, in a runtime that has these as globals and nothing else.
declare const HStack: typeof Views.HStack;
declare const Image: typeof Views.Image;
declare const ProgressView: typeof Views.ProgressView;
declare const Spacer: typeof Views.Spacer;
declare const Text: typeof Views.Text;
declare const VStack: typeof Views.VStack;
declare const font: typeof Modifiers.font;
declare const monospacedDigit: typeof Modifiers.monospacedDigit;
declare const padding: typeof Modifiers.padding;

/** A running cook on the lock screen: how far it is, and how long it still takes, which counts down by itself. */
export function CookActivity(
  { cookingMethod, progressBar, remainingCookingTime = 0, updatedAt }: LiveActivityContentState,
  { isStale = false }: Partial<LiveActivityEnvironment>,
): LiveActivityLayout {
  'widget';
  const filled = progressBar.reduce((sum, [width, part]) => sum + (width * part) / 10_000, 0);
  const lower = new Date(updatedAt * 1000);
  const upper = new Date((updatedAt + remainingCookingTime) * 1000);

  const icon = (
    <Image systemName={cookingMethod === undefined ? 'thermometer.medium' : 'oven.fill'} size={20} />
  );
  // A probe without an estimate has no time to show, and an old one would run to its end whatever the food does.
  const time = remainingCookingTime > 0 && !isStale && (
    <Text
      timerInterval={{ lower, upper }}
      modifiers={[font({ size: 20, weight: 'semibold' }), monospacedDigit()]}
    />
  );
  const progress = <ProgressView value={Math.min(filled, 1)} />;
  return {
    banner: (
      <VStack spacing={12} modifiers={[padding({ all: 16 })]}>
        <HStack>
          {icon}
          <Spacer />
          {time}
        </HStack>
        {progress}
      </VStack>
    ),
    compactLeading: icon,
    compactTrailing: time,
    minimal: icon,
    expandedLeading: icon,
    expandedTrailing: time,
    expandedBottom: progress,
  };
}
