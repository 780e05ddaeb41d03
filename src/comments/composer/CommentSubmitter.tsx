import { useRef, useState } from 'react';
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
import { forgetUnsentText, getUnsentText, isFile, keepUnsentText, type UnsentText } from '../sending/unsent';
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
  const [unsent] = useState(() => getUnsentText(place));
  /** What was stored when the field was last left. */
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
    const id = existingComment?.comment_id ?? (await draft.takeDraft());
    if (!id) {
      if (getUserId() !== writer) return undefined;
      keepUnsentText(place, { message, tag, photos: draft.earlyPhotos });
      const recipe = getCommentRecipeFragment(recipeId);
      if (draft.hasLeft()) tellFailure({ recipe_id: recipeId, parent_id: parentId ?? null, recipe });
      return undefined;
    }
    forgetUnsentText(place);
    const variables = { commentId: id, recipeId, parentId, message, commentTypeId: tag?.comment_type_id };
    const hasArrived = updateComment({ variables }).then(Boolean);
    onSubmit?.(written);
    return { hasArrived };
  }
  /** An alert may have called its writer away. Browsers lose the photos of a draft with it. */
  function leave(written: WrittenComment) {
    if (getUserId() && written.message.trim() !== '') keep(written);
    kept.current = getUnsentText(place);
  }
  /** A notice may have opened the same page above: what was sent there is gone, and what was written there goes on here. */
  function comeBack(): WrittenComment | undefined {
    const now = getUnsentText(place);
    if (existingComment || now === kept.current) return undefined;
    kept.current = now;
    draft.beginAnew(now?.photos ?? []);
    return now ?? { message: '' };
  }
  function keep({ message, tag }: WrittenComment) {
    const own = Object.keys(photos ?? {}).filter(isFile);
    const text = { message, tag, photos: [...own, ...draft.earlyPhotos] };
    if (existingComment && !isChange(text, existingComment)) forgetUnsentText(place);
    else keepUnsentText(place, text);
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
      onClear={() => forgetUnsentText(place)}
      onLeave={leave}
      onReturn={comeBack}
    />
  );
}
