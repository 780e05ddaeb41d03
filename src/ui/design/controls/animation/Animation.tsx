import { memo, type Ref, useEffect, useEffectEvent, useImperativeHandle, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useStyles } from './animationStyles';
import { type AnimationName, getAnimation } from './getAnimation';
import type { AnimationDocument } from './types';
import { useAnimationWorkaround } from './useAnimationWorkaround';

export type { AnimationDocument, AnimationName };

export interface AnimationControls {
  /** Plays from the beginning. */
  play: () => void;
  pause: () => void;
  resume: () => void;
}

interface AnimationProps {
  name?: AnimationName;
  /** Animation to show instead of `name`. */
  source?: AnimationDocument;
  /** By default the animation is square and as wide as its container. */
  style?: StyleProp<ViewStyle>;
  animationRef?: Ref<AnimationControls>;
  autoPlay?: boolean;
  loop?: boolean;
  speed?: number;
  /** Duration of the whole animation in ms. Overrides `speed`. */
  duration?: number;
  resizeMode?: 'contain' | 'cover';
  /** Called once when an animation without `loop` has ended. */
  onAnimationFinish?: () => void;
}

/** Shows one of the app's animations. Screen readers skip it, so its message must also be in a text. */
export const Animation = memo(function Animation({
  name,
  source,
  style,
  animationRef,
  autoPlay = true,
  loop = true,
  speed = 1,
  duration,
  resizeMode = 'contain',
  onAnimationFinish,
}: AnimationProps) {
  const requested = useMemo(() => source ?? (name ? getAnimation(name) : undefined), [source, name]);
  // If the animation can't be loaded, report its end, because a screen may be waiting for it.
  const { loadedAnimation, isCurrent, isEmpty } = useAnimationWorkaround(requested, () => {
    if (!loop) onAnimationFinish?.();
  });
  const styles = useStyles({ isEmpty });
  const isOverlay = StyleSheet.flatten(style)?.position === 'absolute';

  const [isPaused, setPaused] = useState(!autoPlay);
  const [playCount, setPlayCount] = useState(0);
  useImperativeHandle(
    animationRef,
    () => ({
      play: () => {
        setPlayCount((last) => last + 1);
        setPaused(false);
      },
      pause: () => setPaused(true),
      resume: () => setPaused(false),
    }),
    [],
  );

  const showing = `${loadedAnimation?.id}.${playCount}`;
  const [ended, setEnded] = useState('');
  const hasEnded = ended === showing;
  const end = () => {
    if (hasEnded || !isCurrent) return;
    setEnded(showing);
    onAnimationFinish?.();
  };

  const isMotionReduced = useReduceMotion();
  const length = loadedAnimation
    ? (1000 * (loadedAnimation.source.op - loadedAnimation.source.ip)) / loadedAnimation.source.fr
    : 0;
  const pace = duration ? length / duration : speed;
  const endStillFrame = useEffectEvent(end);
  const stillFrameMs =
    isMotionReduced && isCurrent && !loop && !isPaused && length ? length / pace : undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the timer restarts each time the animation is shown
  useEffect(() => {
    if (stillFrameMs === undefined) return;
    const timer = setTimeout(() => endStillFrame(), stillFrameMs);
    return () => clearTimeout(timer);
  }, [stillFrameMs, showing]);

  return (
    <View aria-hidden={true} style={[isOverlay ? styles.overlay : styles.root, style]}>
      {loadedAnimation ? (
        <loadedAnimation.Player
          key={`${showing}.${isMotionReduced}.${resizeMode}`}
          document={loadedAnimation.source}
          stillFrame={isMotionReduced ? getStillFrame(loadedAnimation.source) : undefined}
          // After the end, ignore pausing and resuming: a resumed animation would start again.
          isPaused={!isCurrent || (isPaused && !hasEnded)}
          loop={loop}
          speed={pace}
          resizeMode={resizeMode}
          onEnd={end}
        />
      ) : null}
    </View>
  );
});

const getStillFrame = ({ markers, op }: AnimationDocument) =>
  markers?.find(({ cm }) => cm === 'still')?.tm ?? op - 1;
