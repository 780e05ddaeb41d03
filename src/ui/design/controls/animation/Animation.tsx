import { memo, type Ref, useEffect, useEffectEvent, useImperativeHandle, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useStyles } from './animationStyles';
import { type AnimationName, getAnimation } from './getAnimation';
import type { AnimationDocument } from './types';
import { useAnimationWorkaround } from './useAnimationWorkaround';

export type { AnimationDocument, AnimationName };

export interface AnimationControls {
  /** From the beginning. */
  play: () => void;
  pause: () => void;
  resume: () => void;
}

interface AnimationProps {
  name?: AnimationName;
  /** Plays instead of the named one. */
  source?: AnimationDocument;
  /** Without a size the animation is as wide as its place, and square. */
  style?: StyleProp<ViewStyle>;
  animationRef?: Ref<AnimationControls>;
  autoPlay?: boolean;
  loop?: boolean;
  speed?: number;
  /** Plays the whole animation in this many milliseconds, whatever its speed. */
  duration?: number;
  resizeMode?: 'contain' | 'cover';
  /** Called once when an animation without `loop` is over. */
  onAnimationFinish?: () => void;
}

/** One of the app's animations. It only decorates: what it shows is also said in words. */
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
  const wanted = useMemo(() => source ?? (name ? getAnimation(name) : undefined), [source, name]);
  // A screen that waits for the end goes on without the picture.
  const { film, isCurrent, isEmpty } = useAnimationWorkaround(wanted, () => {
    if (!loop) onAnimationFinish?.();
  });
  const styles = useStyles({ isEmpty });
  const isOverlay = StyleSheet.flatten(style)?.position === 'absolute';

  const [isPaused, setPaused] = useState(!autoPlay);
  const [take, setTake] = useState(0);
  useImperativeHandle(
    animationRef,
    () => ({
      play: () => {
        setTake((last) => last + 1);
        setPaused(false);
      },
      pause: () => setPaused(true),
      resume: () => setPaused(false),
    }),
    [],
  );

  const showing = `${film?.id}.${take}`;
  const [ended, setEnded] = useState('');
  const hasEnded = ended === showing;
  const end = () => {
    if (hasEnded || !isCurrent) return;
    setEnded(showing);
    onAnimationFinish?.();
  };

  const isStill = useReduceMotion();
  const length = film ? (1000 * (film.source.op - film.source.ip)) / film.source.fr : 0;
  const pace = duration ? length / duration : speed;
  const endStill = useEffectEvent(end);
  const standsFor = isStill && isCurrent && !loop && !isPaused && length ? length / pace : undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: every showing stands for its own time
  useEffect(() => {
    if (standsFor === undefined) return;
    const timer = setTimeout(() => endStill(), standsFor);
    return () => clearTimeout(timer);
  }, [standsFor, showing]);

  return (
    <View aria-hidden={true} style={[isOverlay ? styles.overlay : styles.root, style]}>
      {film ? (
        <film.Player
          key={`${showing}.${isStill}.${resizeMode}`}
          document={film.source}
          stillFrame={isStill ? getStillFrame(film.source) : undefined}
          // What has ended stays as it is: resumed, it would begin again.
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
