import { useRef, useState, useSyncExternalStore } from 'react';
import type { Comment, RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { GetBasicProfilesDocument } from '@/cloud/graphql/documents/profiles';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { useOwnProfile } from '@/cloud/signedInUser/useOwnProfile';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getUserId } from '@/state/auth/getUserId';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';
import { getCommentRecipeFragment } from '../data/records';
import { useCommentTypes } from '../data/useCommentTypes';
import { showSendFailure } from '../sending/showSendFailure';
import {
  getUnsentText,
  isStorablePath,
  removeUnsentText,
  storeTextBeingSent,
  storeUnsentText,
  type UnsentText,
  watchUnsentTexts,
} from '../sending/unsent';
import { useUpdateComment } from '../sending/useUpdateComment';
import {
  CommentInput,
  type CommentInputProps,
  type SubmittedComment,
  type WrittenComment,
} from './CommentInput';
import { CommentInputButton } from './CommentInputButton';
import { useCommentDraft } from './useCommentDraft';

interface Props extends Pick<CommentInputProps, 'placeholder' | 'focusKeyboard' | 'onBlur'> {
  recipeId: string;
  /** ID of the comment that this one replies to. */
  parentId?: string;
  displayType: CommentDisplayType;
  /** The comment that is edited or sent again. */
  existingComment?: Comment;
  /** Query variables of the list above the field. A new comment is put first in that list. */
  queryVariables?: RecipeCommentsVariables;
  /** Called once the comment is being sent. */
  onSubmit?: (written: WrittenComment) => void;
  ignoreProfileCheck?: boolean;
}

const GENERAL = 'general';

/** Input for a comment or reply. Users without a name in their profile get a button that creates a profile instead. */
export function CommentSubmitter({ ignoreProfileCheck = false, ...props }: Props) {
  const { hasName, whenKnown } = useOwnProfile(GetBasicProfilesDocument, { skip: ignoreProfileCheck });
  if (ignoreProfileCheck || hasName) return <Submitter {...props} />;
  function createProfile() {
    whenKnown((isNamed) => {
      if (!isNamed) navigate(SCREENS.SETUP_PROFILE, { origin: 'comment', onCompletedGoBack: true });
    });
  }
  const usualPlaceholder = props.placeholder ?? 'Add a comment';
  return (
    <CommentInputButton
      onPress={createProfile}
      placeholder={hasName === false ? undefined : usualPlaceholder}
    />
  );
}

/** Whether the text, type or photos differ from the comment that is being edited. */
function isChange({ message, tag, photos }: UnsentText, comment: Comment): boolean {
  const before = comment.media?.flatMap(({ url }) => url ?? []) ?? [];
  const hasOther = photos.length !== before.length || photos.some((path) => !before.includes(path));
  const isOfOtherKind = tag && tag.comment_type_id !== comment.comment_type_id;
  return message !== comment.message || Boolean(isOfOtherKind) || hasOther;
}

function Submitter(props: Omit<Props, 'ignoreProfileCheck'>) {
  const { recipeId, parentId, displayType, existingComment, queryVariables, onSubmit, ...input } = props;
  const { uploadCommentPhotos, clearCommentPhoto } = useSliceActions('Comment');
  const place = { recipeId, parentId, editedId: existingComment?.comment_id };
  const stored = useSyncExternalStore(watchUnsentTexts, () => getUnsentText(place));
  const [unsent] = useState(stored);
  /**
   * Stored text that this field shows now. If a different text is stored, the user has written it in a second copy of
   * the same page, above or below this one.
   */
  const lastStoredText = useRef(unsent);
  const draft = useCommentDraft({
    recipeId,
    parentId,
    isNeeded: !existingComment,
    photos: existingComment ? undefined : unsent?.photos,
  });
  const commentId = existingComment?.comment_id ?? draft.draftId;
  const [updateComment] = useUpdateComment({
    displayType,
    existingComment,
    commentUpdateId: commentId,
    changedPhotos: existingComment && unsent?.photos,
    queryVariables,
  });

  const isComment = displayType === CommentDisplayType.Comment;
  const { types } = useCommentTypes({ skip: !isComment });
  const defaultTag =
    existingComment?.type ?? types.find(({ name }) => name?.toLowerCase() === GENERAL) ?? undefined;

  const photos = useAppSelector((state) => photoStateByCommentIdSelector(state, { commentId }));
  const images = [
    ...Object.entries(photos ?? {}).map(([path, { loading, error }]) => ({ path, loading, error })),
    ...draft.earlyPhotos.map((path) => ({ path, loading: true, error: null })),
  ];

  async function submit(written: WrittenComment): Promise<SubmittedComment | undefined> {
    const { tag, message } = written;
    const writer = getUserId();
    const id = existingComment?.comment_id ?? (await takeId(written));
    // Stop if the user has signed out meanwhile. Their text stays stored for their next sign-in.
    if (getUserId() !== writer) return undefined;
    if (!id) {
      storeUnfinishedText(written);
      const recipe = getCommentRecipeFragment(recipeId);
      if (draft.hasLeft()) showSendFailure({ recipe_id: recipeId, parent_id: parentId ?? null, recipe });
      return undefined;
    }
    if (existingComment) removeUnsentText(place);
    const variables = { commentId: id, recipeId, parentId, message, commentTypeId: tag?.comment_type_id };
    const hasArrived = updateComment({ variables }).then(Boolean);
    onSubmit?.(written);
    return { hasArrived };
  }
  /**
   * Returns the comment's ID for sending. The ID can take a while. Until then the text stays stored, but no other field
   * for the same recipe or comment shows it.
   */
  async function takeId(written: WrittenComment): Promise<string | undefined> {
    const text = compose(written);
    if (getUnsentText(place) === lastStoredText.current) storeTextBeingSent(place, text);
    lastStoredText.current = undefined;
    const id = await draft.takeDraft();
    removeUnsentText(place, text);
    return id;
  }
  /** Stores an unfinished text, for example when the user opens an alert. Browsers can't store its photos. */
  function leave(written: WrittenComment): void {
    if (getUserId() && written.message.trim() !== '') storeUnfinishedText(written);
  }
  /**
   * Returns the text that the user has changed in a second copy of this page, for example one that a notification has
   * opened. The text is empty if it was sent there. Undefined if nothing has changed.
   */
  function getChangedText(): WrittenComment | undefined {
    const now = getUnsentText(place);
    if (existingComment || now === lastStoredText.current || draft.hasLeft()) return undefined;
    lastStoredText.current = now;
    draft.restartDraft(now?.photos ?? []);
    return now ?? { message: '' };
  }
  function compose({ message, tag }: WrittenComment): UnsentText {
    const own = Object.keys(photos ?? {}).filter(isStorablePath);
    return { message, tag, photos: [...own, ...draft.earlyPhotos] };
  }
  function storeUnfinishedText(written: WrittenComment): void {
    const text = compose(written);
    const other = getUnsentText(place);
    if (existingComment && !isChange(text, existingComment)) removeUnsentText(place);
    else if (!other || other === lastStoredText.current) {
      lastStoredText.current = text;
      storeUnsentText(place, text);
    } else {
      // If another text is already stored for this field, join both, so that the field shows them.
      const message = `${other.message} ${text.message}`;
      const photos = [...other.photos, ...text.photos];
      storeUnsentText(place, { message, tag: text.tag ?? other.tag, photos });
    }
  }
  function forget(): void {
    if (lastStoredText.current) removeUnsentText(place, lastStoredText.current);
    lastStoredText.current = undefined;
  }
  function share(localMediaPaths: string[]) {
    if (commentId) uploadCommentPhotos({ commentId, localMediaPaths });
    else draft.addEarlyPhotos(localMediaPaths);
  }
  function remove(path: string) {
    if (commentId) clearCommentPhoto({ commentId, localMediaPath: path });
    else draft.removeEarlyPhoto(path);
  }
  return (
    <CommentInput
      {...input}
      tags={isComment ? types : undefined}
      defaultTag={isComment ? defaultTag : undefined}
      initialMessage={unsent?.message ?? existingComment?.message ?? undefined}
      initialTag={unsent?.tag}
      images={images}
      onFocus={draft.startDraft}
      onSharePhotos={share}
      onRemovePhoto={remove}
      onSubmit={submit}
      onClear={forget}
      onLeave={leave}
      onReturn={getChangedText}
      stored={stored}
    />
  );
}
