import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import type { CommentType, CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { storage } from '@/platform/keyValue';
import { getUserId } from '@/state/auth/getUserId';

/** A text that wasn't sent, or got no id, with its photos. It waits in its field. */
export interface UnsentText {
  message: string;
  /** What kind of comment it is, where somebody has chosen one. */
  tag?: CommentType;
  photos: readonly string[];
}

interface Place {
  recipeId: string;
  /** Of the comment that it answers. */
  parentId?: string;
  /** Of the comment that it changes. */
  editedId?: string;
}

/** What somebody has written and the service hasn't got yet. */
interface Unsent {
  userId: string | undefined;
  texts: Record<string, UnsentText>;
  /** By their ids, as they were sent. */
  comments: Record<string, CommentWithPhotoSubmission>;
}

const getKey = (userId: string | undefined) => `comments.unsent.${userId ?? ''}`;

const keyOf = ({ recipeId, parentId, editedId }: Place) =>
  editedId ? `edit ${editedId}` : (parentId ?? recipeId);

/** A browser's photos are gone when its page closes, and would fill its store. */
export const isFile = (path: string) => !/^(blob|data):/.test(path);

function storePhotos({
  photoSubmission,
  ...comment
}: CommentWithPhotoSubmission): CommentWithPhotoSubmission {
  if (!photoSubmission) return { ...comment, photoSubmission };
  const media = (photoSubmission.media ?? [])
    .map((photo) => ({
      ...photo,
      localUrl: photo.localUrl && isFile(photo.localUrl) ? photo.localUrl : null,
    }))
    .filter(({ url, localUrl }) => url || localUrl);
  return { ...comment, photoSubmission: { ...photoSubmission, media } };
}

const mapValues = <From, To>(items: Record<string, From>, change: (item: From) => To): Record<string, To> =>
  Object.fromEntries(Object.entries(items).map(([key, item]) => [key, change(item)]));

const toStored = ({ userId, texts, comments }: Unsent): Unsent => ({
  userId,
  texts: mapValues(texts, (text) => ({ ...text, photos: text.photos.filter(isFile) })),
  comments: mapValues(comments, storePhotos),
});

function readStored(key: string): Partial<Unsent> {
  try {
    const stored: unknown = JSON.parse(storage.getString(key) ?? '{}');
    return isRecord(stored) ? stored : {};
  } catch (error) {
    systemLog.error('Unsent comments can’t be read', error);
    return {};
  }
}

let current: Unsent | undefined;
const listeners = new Set<() => void>();

export function watchUnsentTexts(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

function getOwn(): Unsent {
  const userId = getUserId();
  if (current?.userId !== userId) {
    const { texts = {}, comments = {} } = readStored(getKey(userId));
    current = { userId, texts, comments };
  }
  return current as Unsent;
}

function keep(changes: Partial<Unsent>): void {
  current = { ...getOwn(), ...changes };
  storage.set(getKey(current.userId), JSON.stringify(toStored(current)));
  for (const listener of listeners) listener();
}

const without = <Item>(items: Record<string, Item>, key: string) =>
  Object.fromEntries(Object.entries(items).filter(([one]) => one !== key));

/** Texts that are being sent. They stay stored, as the app may be closed before they have an id, but no field begins with them. */
const leaving = new WeakSet<UnsentText>();

/** What the field at this place begins with. */
export function getUnsentText(place: Place): UnsentText | undefined {
  const text = getOwn().texts[keyOf(place)];
  return text && !leaving.has(text) ? text : undefined;
}

export const keepUnsentText = (place: Place, text: UnsentText): void =>
  keep({ texts: { ...getOwn().texts, [keyOf(place)]: text } });

export function keepLeavingText(place: Place, text: UnsentText): void {
  leaving.add(text);
  keepUnsentText(place, text);
}

/** With a text it forgets only that one: somebody may have written another there by now. */
export function forgetUnsentText(place: Place, text?: UnsentText): void {
  const { texts } = getOwn();
  const stored = texts[keyOf(place)];
  if (stored && (!text || stored === text)) keep({ texts: without(texts, keyOf(place)) });
}

export const getUnsentComments = (): CommentWithPhotoSubmission[] => Object.values(getOwn().comments);

export const keepUnsentComment = (comment: CommentWithPhotoSubmission): void =>
  keep({ comments: { ...getOwn().comments, [comment.comment_id]: comment } });

export function forgetUnsentComment(commentId: string): void {
  const { comments } = getOwn();
  if (comments[commentId]) keep({ comments: without(comments, commentId) });
}

/** Their account is gone. */
export function forgetAllUnsent(userId: string): void {
  current = undefined;
  storage.remove(getKey(userId));
}
