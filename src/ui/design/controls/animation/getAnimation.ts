import { animations } from '@/assets/pictures/animations';
import type { AnimationDocument } from './types';

export type AnimationName = keyof typeof animations;

const documents = new Map<string, Promise<AnimationDocument>>();

/** Returns the animation with this name. It is loaded on the first call and then kept. Undefined for unknown names. */
export function getAnimation(name: string): Promise<AnimationDocument> | undefined {
  const known = documents.get(name);
  if (known || !Object.hasOwn(animations, name)) return known;

  const document = animations[name as AnimationName]().then((module) => module.default);
  documents.set(name, document);
  // After a failure, the next call tries again.
  document.catch(() => documents.delete(name));
  return document;
}
