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
import { tellFailure } from '../sending/tellFailure';
import {
  forgetUnsentText,
  getUnsentText,
  isFile,
  keepLeavingText,
  keepUnsentText,
  type UnsentText,
  watchUnsentTexts,
} from '../sending/unsent';
import { useUpdateComment } from '../sending/useUpdateComment';
import {
  CommentInput,
  type CommentInputProps,
  type CommentOnItsWay,
  type WrittenComment,
} from './CommentInput';
import { CommentInputButton } from './CommentInputButton';
import { useCommentDraft } from './useCommentDraft';

interface Props extends Pick<CommentInputProps, 'placeholder' | 'focusKeyboard' | 'onBlur'> {
  recipeId: string;
  /** Of the comment that it answers. */
  parentId?: string;
  displayType: CommentDisplayType;
  /** What is changed, or sent again. */
  existingComment?: Comment;
  /** Of the list below which it is written, which then shows it first. */
  queryVariables?: RecipeCommentsVariables;
  /** Called once the comment is on its way. */
  onSubmit?: (written: WrittenComment) => void;
  ignoreProfileCheck?: boolean;
}

const GENERAL = 'general';

/** Where a comment or reply is written. Only people with a name can write. */
export function CommentSubmitter({ ignoreProfileCheck = false, ...props }: Props) {
  const { hasName, whenKnown } = useOwnProfile(GetBasicProfilesDocument, { skip: ignoreProfileCheck });
  if (ignoreProfileCheck || hasName) return <Submitter {...props} />;
  function createProfile() {
    whenKnown((isNamed) => {
      if (!isNamed) navigate(SCREENS.SETUP_PROFILE, { origin: 'comment', onCompletedGoBack: true });
    });
  }
  const unknown = props.placeholder ?? 'Add a comment';
  return <CommentInputButton onPress={createProfile} placeholder={hasName === false ? undefined : unknown} />;
}

/** Whether a text differs from the comment that it was begun with. */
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
  /** What is stored of this field. Anything else at its place was written on the same page above or below. */
  const kept = useRef(unsent);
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

  async function submit(written: WrittenComment): Promise<CommentOnItsWay | undefined> {
    const { tag, message } = written;
    const writer = getUserId();
    const id = existingComment?.comment_id ?? (await takeId(written));
    // What they wrote waits for them.
    if (getUserId() !== writer) return undefined;
    if (!id) {
      keep(written);
      const recipe = getCommentRecipeFragment(recipeId);
      if (draft.hasLeft()) tellFailure({ recipe_id: recipeId, parent_id: parentId ?? null, recipe });
      return undefined;
    }
    if (existingComment) forgetUnsentText(place);
    const variables = { commentId: id, recipeId, parentId, message, commentTypeId: tag?.comment_type_id };
    const hasArrived = updateComment({ variables }).then(Boolean);
    onSubmit?.(written);
    return { hasArrived };
  }
  /** That can take a while, and the same page may be opened meanwhile. */
  async function takeId(written: WrittenComment): Promise<string | undefined> {
    const text = compose(written);
    if (getUnsentText(place) === kept.current) keepLeavingText(place, text);
    kept.current = undefined;
    const id = await draft.takeDraft();
    forgetUnsentText(place, text);
    return id;
  }
  /** An alert may have called its writer away. Browsers lose the photos of a draft with it. */
  function leave(written: WrittenComment): void {
    if (getUserId() && written.message.trim() !== '') keep(written);
  }
  /** A notice may have opened the same page above: what was sent there is gone, and what was written there goes on here. */
  function comeBack(): WrittenComment | undefined {
    const now = getUnsentText(place);
    if (existingComment || now === kept.current || draft.hasLeft()) return undefined;
    kept.current = now;
    draft.beginAnew(now?.photos ?? []);
    return now ?? { message: '' };
  }
  function compose({ message, tag }: WrittenComment): UnsentText {
    const own = Object.keys(photos ?? {}).filter(isFile);
    return { message, tag, photos: [...own, ...draft.earlyPhotos] };
  }
  function keep(written: WrittenComment): void {
    const text = compose(written);
    const other = getUnsentText(place);
    if (existingComment && !isChange(text, existingComment)) forgetUnsentText(place);
    else if (!other || other === kept.current) {
      kept.current = text;
      keepUnsentText(place, text);
    } else {
      // The field takes both when it comes back.
      const message = `${other.message} ${text.message}`;
      const photos = [...other.photos, ...text.photos];
      keepUnsentText(place, { message, tag: text.tag ?? other.tag, photos });
    }
  }
  function forget(): void {
    if (kept.current) forgetUnsentText(place, kept.current);
    kept.current = undefined;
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
      onReturn={comeBack}
      stored={stored}
    />
  );
}
