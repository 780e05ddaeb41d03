import { Asset } from 'expo-asset';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import film from './background.mp4';

const style = { position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' } as const;

/** Browsers play a silent film by themselves. */
export default function Film() {
  const isStill = useReduceMotion();
  return (
    <video
      // Another one when the wish changes: a film that plays doesn't mind the attribute.
      key={String(isStill)}
      src={Asset.fromModule(film).uri}
      autoPlay={!isStill}
      loop={true}
      muted={true}
      playsInline={true}
      aria-hidden="true"
      tabIndex={-1}
      style={style}
    />
  );
}
