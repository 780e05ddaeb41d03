/** The parts of a Lottie document that the app uses. */
export interface AnimationDocument {
  /** `fr` is the number of frames per second, `ip` the first frame, and `op` the frame after the last one. */
  fr: number;
  ip: number;
  op: number;
  w: number;
  h: number;
  layers: unknown[];
  /** Named frames. If the user prefers reduced motion, only the frame of the marker "still" is shown. */
  markers?: { cm: string; tm: number }[];
}

/** Properties of the player, which differs by platform. Each document gets a new player. */
export interface AnimationPlayerProps {
  document: AnimationDocument;
  /** If set, only this frame is shown. */
  stillFrame?: number;
  isPaused: boolean;
  loop: boolean;
  speed: number;
  resizeMode: 'contain' | 'cover';
  /** Called when the animation has reached its end. Not called for loops, or if the player is removed earlier. */
  onEnd: () => void;
}
