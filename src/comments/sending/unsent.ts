import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import type { CommentType, CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { storage } from '@/platform/keyValue';
import { getUserId } from '@/state/auth/getUserId';

/** Text of a comment that wasn't sent, with its photos. The comment field shows both when the user returns. */
export interface UnsentText {
  message: string;
  /** Type of the comment, if the user has chosen one. */
  tag?: CommentType;
  photos: readonly string[];
}

interface Place {
  recipeId: string;
  /** ID of the comment that the text replies to. */
  parentId?: string;
  /** ID of the comment that the text edits. */
  editedId?: string;
}

/** A user's texts and comments that the service hasn't received yet. */
interface Unsent {
  userId: string | undefined;
  texts: Record<string, UnsentText>;
  /** Comments that are being sent or have failed, by ID. */
  comments: Record<string, CommentWithPhotoSubmission>;
}

const getKey = (userId: string | undefined) => `comments.unsent.${userId ?? ''}`;

const keyOf = ({ recipeId, parentId, editedId }: Place) =>
  editedId ? `edit ${editedId}` : (parentId ?? recipeId);

/**
 * Whether a photo can be stored by its path. In browsers it can't: the photo is gone when the page closes, and its data
 * would fill the storage.
 */
export const isStorablePath = (path: string) => !/^(blob|data):/.test(path);

function storePhotos({
  photoSubmission,
  ...comment
}: CommentWithPhotoSubmission): CommentWithPhotoSubmission {
  if (!photoSubmission) return { ...comment, photoSubmission };
  const media = (photoSubmission.media ?? [])
    .map((photo) => ({
      ...photo,
      localUrl: photo.localUrl && isStorablePath(photo.localUrl) ? photo.localUrl : null,
    }))
    .filter(({ url, localUrl }) => url || localUrl);
  return { ...comment, photoSubmission: { ...photoSubmission, media } };
}

const mapValues = <From, To>(items: Record<string, From>, change: (item: From) => To): Record<string, To> =>
  Object.fromEntries(Object.entries(items).map(([key, item]) => [key, change(item)]));

const toStored = ({ userId, texts, comments }: Unsent): Unsent => ({
  userId,
  texts: mapValues(texts, (text) => ({ ...text, photos: text.photos.filter(isStorablePath) })),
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

function storeUnsent(changes: Partial<Unsent>): void {
  current = { ...getOwn(), ...changes };
  storage.set(getKey(current.userId), JSON.stringify(toStored(current)));
  for (const listener of listeners) listener();
}

const without = <Item>(items: Record<string, Item>, key: string) =>
  Object.fromEntries(Object.entries(items).filter(([one]) => one !== key));

/**
 * Texts that are being sent. They stay stored, because the app may be closed before they have an ID, but no field shows
 * them.
 */
const textsBeingSent = new WeakSet<UnsentText>();

/** Returns the stored text for a field. Undefined if there is none, or if the text is being sent. */
export function getUnsentText(place: Place): UnsentText | undefined {
  const text = getOwn().texts[keyOf(place)];
  return text && !textsBeingSent.has(text) ? text : undefined;
}

export const storeUnsentText = (place: Place, text: UnsentText): void =>
  storeUnsent({ texts: { ...getOwn().texts, [keyOf(place)]: text } });

export function storeTextBeingSent(place: Place, text: UnsentText): void {
  textsBeingSent.add(text);
  storeUnsentText(place, text);
}

/**
 * Deletes the stored text. If `text` is given, only deletes that text, because the user may have written another one
 * meanwhile.
 */
export function removeUnsentText(place: Place, text?: UnsentText): void {
  const { texts } = getOwn();
  const stored = texts[keyOf(place)];
  if (stored && (!text || stored === text)) storeUnsent({ texts: without(texts, keyOf(place)) });
}

export const getUnsentComments = (): CommentWithPhotoSubmission[] => Object.values(getOwn().comments);

export const storeUnsentComment = (comment: CommentWithPhotoSubmission): void =>
  storeUnsent({ comments: { ...getOwn().comments, [comment.comment_id]: comment } });

export function removeUnsentComment(commentId: string): void {
  const { comments } = getOwn();
  if (comments[commentId]) storeUnsent({ comments: without(comments, commentId) });
}

/** Deletes everything unsent of a user whose account was deleted. */
export function removeAllUnsent(userId: string): void {
  current = undefined;
  storage.remove(getKey(userId));
}
