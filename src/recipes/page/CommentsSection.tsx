/*
 * Queries the overview comments of one recipe and shows them below a header, followed by something
 * that looks like an input field. The field can't be edited: it is inert, and a press on the area
 * around it calls write, which picks the next screen by whether the user has a name. A
 * subscription for the same recipe is mounted next to the list.
 */
import { View } from 'react-native';
import { useGetRecipeOverviewCommentsQuery } from '@/cloud/graphql/documents/comments';
import { GetBasicProfilesDocument } from '@/cloud/graphql/documents/profiles';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useOwnProfile } from '@/cloud/signedInUser/useOwnProfile';
import { getOverviewComments } from '@/comments/data/overview';
import { CommentList } from '@/comments/list/CommentList';
import { CommentSubscription } from '@/comments/live/CommentSubscription';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { TextInput } from '@/ui/design/controls/TextInput';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { CommentsWrapper, StyledHeader } from './layout';

/** Shows the most liked comments on a recipe, and lets the user write one. */
export function CommentsSection({ recipeId }: { recipeId: string }) {
  const navigation = useAppNavigation();
  const query = useGetRecipeOverviewCommentsQuery({
    variables: { recipeId },
    freshness: 'opened',
  });
  const { data } = query;
  // Only shown while there is no data, so a failed refresh leaves the comments that have already
  // loaded in place.
  const failure = useQueryFailure(query);
  // Empty while loading and after a failure too, which also leaves out the "See all" action.
  const comments = data?.recipeComments?.comments ?? [];
  const { hasName, whenKnown } = useOwnProfile(GetBasicProfilesDocument);

  function write() {
    // Both screens get these, so the recipe and the request for the keyboard aren't lost on the
    // way through the profile setup.
    const params = { recipeId, focusKeyboard: true };
    // The choice waits for the callback and its own isNamed, because hasName may not be settled
    // when the user presses.
    whenKnown((isNamed) => {
      if (isNamed) navigation.navigate(SCREENS.COMMENTS, params);
      else navigation.navigate(SCREENS.SETUP_PROFILE, { origin: 'comment', ...params });
    });
  }
  // Only a definite false asks for a profile. Any other value, such as undefined, keeps the
  // ordinary text.
  const placeholder = hasName === false ? 'Create User Profile to Comment' : 'Add a comment';
  return (
    <>
      <CommentSubscription recipeId={recipeId} hasPreview={true} />
      <StyledHeader
        title="COMMENTS"
        actionText={comments.length > 0 ? 'See all' : undefined}
        onPressAction={() => navigation.navigate(SCREENS.COMMENTS, { recipeId })}
      />
      {failure && !data && <LoadFailure {...failure} hasPicture={false} />}
      <CommentList listType="recipeOverview" comments={getOverviewComments(comments)} />
      <CommentsWrapper>
        <PressableOpacity aria-label={placeholder} onPress={write}>
          <View {...getInertProps(true)} pointerEvents="none">
            <TextInput icon="snapCamera" placeholder={placeholder} editable={false} />
          </View>
        </PressableOpacity>
      </CommentsWrapper>
    </>
  );
}
