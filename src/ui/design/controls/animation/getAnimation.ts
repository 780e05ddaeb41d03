import { animations } from '@/assets/pictures/animations';
import type { AnimationDocument } from './types';

export type AnimationName = keyof typeof animations;

const documents = new Map<string, Promise<AnimationDocument>>();

/** The document of a name, fetched when it is first asked for and then kept. An unknown name has none. */
export function getAnimation(name: string): Promise<AnimationDocument> | undefined {
  const known = documents.get(name);
  if (known || !Object.hasOwn(animations, name)) return known;

  const document = animations[name as AnimationName]().then((module) => module.default);
  documents.set(name, document);
  // A lost connection may be back next time.
  document.catch(() => documents.delete(name));
  return document;
}
