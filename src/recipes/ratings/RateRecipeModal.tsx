/*
 * Shows a dialog in which the user rates a recipe with stars and tags, and stores the result as a
 * new or a changed rating. The parent owns `isOpen` and passes the earlier rating, which is copied
 * into local state on opening and edited there. `submit` sends the copy with one of two mutations.
 * An expected result goes into the cache at once, so the page needn't wait for the service. After
 * a success, the parent is told the rating and asked to close the dialog; after a failure, the
 * dialog stays open with the user's choice.
 */
import { memo, useEffect, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import {
  type RatingTag,
  useAddRatingMutation,
  useGetRatingTagOptionsQuery,
  useUpdateRatingMutation,
} from '@/cloud/graphql/documents/ratings';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { RearrangedView } from '@/ui/shared/collapsible/RearrangedView';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { StarRating } from '@/ui/shared/StarRating';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { getRecipeRatingOptimisticResponse, writeCacheAfterRating } from './ratingCache';

export interface SubmittedRating {
  rating: number;
  /** The texts of the tags. */
  tags: string[];
  /**
   * Depends on whether a `ratingId` was known when the user pressed SUBMIT.
   */
  actionType: 'add' | 'update';
}

interface OwnRating {
  /** Undefined if the user hasn't rated the recipe yet. */
  ratingId?: string;
  rating?: number;
  tags?: readonly RatingTag[];
}

interface RateRecipeModalProps extends OwnRating {
  recipeId: string;
  isOpen: boolean;
  /**
   * Must set `isOpen` to false, because the dialog doesn't close itself. It is called after
   * cancelling as well as after storing.
   */
  onClosed: () => void;
  onSubmitted?: (rating: SubmittedRating) => void;
  /**
   * Called before `onClosed`, for the button and for a press on the backdrop, but not after
   * storing.
   */
  onCancelPress?: () => void;
}

const getIds = (tags: readonly RatingTag[] = []) => tags.map((tag) => tag.rating_tag_option_id);

export const RateRecipeModal = memo(function RateRecipeModal({
  recipeId,
  ratingId,
  rating = 0,
  tags,
  isOpen,
  onClosed,
  onSubmitted,
  onCancelPress,
}: RateRecipeModalProps) {
  const styles = useStyles();
  const client = useGraphqlClient();
  const tagOptions = useNoNullQuery(useGetRatingTagOptionsQuery, { freshness: 'stored' });
  useQueryFailure(tagOptions);
  // Empty while the tags are loading and after a failure. `submit` therefore checks
  // `tagOptions.data` itself to tell a missing list from an empty one.
  const options = tagOptions.data.ratingTagOptions ?? [];

  const [addRating, adding] = useAddRatingMutation();
  const [updateRating, updating] = useUpdateRatingMutation();
  const isSending = adding.loading || updating.loading;

  // Keep the values with which the dialog was opened, because the recipe's own rating changes while a new one is being
  // stored.
  const [stars, setStars] = useState(0);
  const [chosen, setChosen] = useState<readonly string[]>([]);
  // The value of `isOpen` in the previous render, needed to notice the moment of opening.
  const [wasOpen, setWasOpen] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  /** Counts how often the dialog was opened. A late response must not close it if it was opened again. */
  const opening = useRef(0);
  useEffect(() => {
    if (isOpen) opening.current += 1;
  }, [isOpen]);
  // Setting state while rendering makes React render again before anything is shown, so the stars
  // of an earlier opening don't flash up, as they could with an effect. `setWasOpen` ends the
  // repetition, because the condition is then false.
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    // If the dialog is reopened while a rating is being sent, keep the choice that is on its way.
    if (isOpen && !isSending) {
      setStars(rating);
      setChosen(getIds(tags));
      setFailed(false);
    }
  }

  async function submit() {
    // Zero stars means that nothing was chosen, which isn't a rating.
    if (isSending || stars === 0) return;
    setFailed(false);
    // Remember the number before waiting, because it may be higher when the response arrives.
    const sentFrom = opening.current;
    const known = options.filter((option) => chosen.includes(option.rating_tag_option_id));
    // If the list of tags couldn't be loaded, keep the tags of the earlier rating, because the user couldn't see or
    // remove them.
    const ids = tagOptions.data.ratingTagOptions ? getIds(known) : chosen;
    const selected = ids.map((rating_tag_option_id) => ({ rating_tag_option_id }));
    // Use the latest rating, which may have loaded after the dialog was opened.
    const write = { recipeId, prevRating: rating, tags: selected };
    const expected = getRecipeRatingOptimisticResponse({ rating: stars, ratingId });
    // Apollo finds the query by its name and loads it again after the mutation, so that the
    // service's own figures replace the ones worked out in the cache.
    const refetchQueries = ['GetRecipe'];
    try {
      if (ratingId) {
        await updateRating({
          variables: { rating_id: ratingId, rating: { rating: stars, tags: selected } },
          optimisticResponse: { ratingUpdate: expected },
          // Apollo calls this twice: with the expected result and with the real one. Both calls
          // use the same `write`. For a change from 3 to 5 stars, `prevRating` is 3 both times,
          // although the page already shows 5 by then.
          update: (cache, result) => writeCacheAfterRating(cache, result.data?.ratingUpdate, write),
          refetchQueries,
        });
      } else {
        // A new rating has no id yet, so it names the recipe instead.
        await addRating({
          variables: { rating: { rating: stars, recipe_id: recipeId, tags: selected } },
          optimisticResponse: { ratingAdd: expected },
          update: (cache, result) => writeCacheAfterRating(cache, result.data?.ratingAdd, write),
          refetchQueries,
        });
      }
    } catch {
      // Apollo takes the expected result back out of the cache when the mutation fails. The stars
      // and tags stay chosen for the next attempt.
      setFailed(true);
      // The rating may exist already: from another phone, or because the response was lost. Reload it, so that the next
      // attempt changes it.
      refetchActiveQuery(client, 'GetRecipe');
      return;
    }
    // `stars` is still the value from the press, so the parent hears what was sent, even if the
    // user has chosen other stars since.
    onSubmitted?.({
      rating: stars,
      tags: known.flatMap(({ tag }) => tag?.name ?? []),
      actionType: ratingId ? 'update' : 'add',
    });
    // Example: sent during opening 1, cancelled and opened again as 2. Since 2 isn't 1, the dialog
    // stays open. Closing doesn't change the count, so after a mere cancel `onClosed` is called a
    // second time and must tolerate that.
    if (opening.current === sentFrom) onClosed();
  }

  // Tags belong to a number of stars. Without clearing them, a tag chosen for 4 stars would be
  // invisible after a change to 2, but would still be sent.
  function chooseStars(count: number) {
    setStars(count);
    setChosen([]);
  }
  const toggle = (id: string) =>
    setChosen(chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id]);

  // Doesn't stop a rating that is already being sent. It is still stored, and `onSubmitted` still
  // follows.
  function cancel() {
    onCancelPress?.();
    onClosed();
  }
  // With 4 stars, the list contains the options whose `rating` is 4. Options without an id or a
  // name are left out, because they could be neither sent nor shown.
  return (
    <DeprecatedModal
      isOpen={isOpen}
      size="large"
      title="RATE RECIPE"
      error={hasFailed ? 'Unable to update rating.' : undefined}
      buttons={[
        { text: 'CANCEL', onPress: cancel },
        { text: 'SUBMIT', color: 'primary', disabled: stars === 0, loading: isSending, onPress: submit },
      ]}
      onBackdropPress={cancel}
    >
      <ScrollView contentContainerStyle={styles.content} alwaysBounceVertical={false}>
        <Typography variant="body2" color="text" textAlign="center">
          Have you tried this? Rate it to let others know how it was!
        </Typography>
        <StarRating rating={stars} starSize="xlarge" onRatingChange={chooseStars} />
        <RearrangedView arrangement={stars}>
          <View testID="RateRecipeModal TagsSection" style={styles.tags}>
            {options.map(
              ({ rating_tag_option_id: id, rating: level, tag }) =>
                level === stars &&
                id &&
                tag?.name && (
                  <DeprecatedTag
                    key={id}
                    color={chosen.includes(id) ? 'primary' : 'lowEmphasis'}
                    isChosen={chosen.includes(id)}
                    testID={tag.name}
                    onPress={() => toggle(id)}
                  >
                    {tag.name}
                  </DeprecatedTag>
                ),
            )}
          </View>
        </RearrangedView>
      </ScrollView>
    </DeprecatedModal>
  );
});

/**
 * The tags wrap onto further lines, because the service determines their number and length.
 */
const useStyles = makeStyles(({ spacing }) => ({
  content: { alignItems: 'center', gap: spacing.sm },
  tags: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: spacing.s },
}));
