/** A Lottie document, as far as the app looks into it. */
export interface AnimationDocument {
  /** Frames per second, first frame, frame after the last. */
  fr: number;
  ip: number;
  op: number;
  w: number;
  h: number;
  layers: unknown[];
  /** "still" marks the frame that tells the story without motion. */
  markers?: { cm: string; tm: number }[];
}

/** What the player of each platform does with a document. A new document comes with a new player. */
export interface PlayerProps {
  document: AnimationDocument;
  /** Shows this frame and doesn't move. */
  stillFrame?: number;
  isPaused: boolean;
  loop: boolean;
  speed: number;
  resizeMode: 'contain' | 'cover';
  /** The end was reached; never called for a loop or after a break-off. */
  onEnd: () => void;
}
