import { Asset } from 'expo-asset';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import video from './background.mp4';

const style = { position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' } as const;

/** The background video in browsers, which start muted videos automatically. */
export default function BackgroundVideo() {
  const isMotionReduced = useReduceMotion();
  return (
    <video
      // Creates a new element when the setting for reduced motion changes: `autoPlay` doesn't affect a playing video.
      key={String(isMotionReduced)}
      src={Asset.fromModule(video).uri}
      autoPlay={!isMotionReduced}
      loop={true}
      muted={true}
      playsInline={true}
      aria-hidden="true"
      tabIndex={-1}
      style={style}
    />
  );
}
