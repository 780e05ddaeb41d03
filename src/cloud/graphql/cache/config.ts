/*
 * Configures how Apollo's cache identifies objects, combines pages of lists and computes fields
 * from stored ones. While a response is written, key fields decide under which id an object is
 * stored, so that queries share one copy, and merge functions join a page with the stored list.
 * While a query is read, read functions derive names and media sources, or find an object by the
 * query's argument.
 */
import type { FieldReadFunction, InMemoryCacheConfig, Reference, TypePolicy } from '@apollo/client';
import { getDeviceName } from '@/base/catalogue/appliances';
import { homeFeedSelections } from '../documents/homeFeedTypes';
import { commentQueryFieldPolicy, commentTypePolicies } from './comments';
import { addKeyFieldUndefinedGuard } from './keyFields';
import { getFilterNames, getPaginationMergeFunction, socialActivitiesPolicy } from './pages';
import { getSourceField } from './sources';

/** Returns a function that reads a single object from the cache, even if another query has stored the object. */
function readStored(type: string, key: string): FieldReadFunction<Reference | null> {
  // `stored` is undefined until this query field itself has been written. A reference is returned
  // even then: `recipe_id: "r"` leads to the Recipe "r" that a list may have stored. If there is
  // none, Apollo treats the result as incomplete. `key` must be both the argument's name and the
  // type's only key field, or the ids won't match.
  return (stored, { args, toReference, canRead }) => {
    const reference = toReference({ __typename: type, [key]: args?.[key] });
    // Return null if the service reported that the object doesn't exist, unless another query has stored it since.
    return stored === null && !canRead(reference) ? null : reference;
  };
}

const readDeviceName: FieldReadFunction<string | null> = (_, { readField }) => {
  // Reads the model from the same object, even if the query doesn't select `device_used`. An
  // unknown model must give null, because Apollo takes undefined for a missing field and the whole
  // query for incomplete.
  const model = readField<string | null>('device_used');
  return model ? getDeviceName(model) : null;
};

export const profilesQueryFieldPolicy: TypePolicy['fields'] = { socialActivities: socialActivitiesPolicy };

/**
 * `possibleTypes` lets fragments on `Comment` match a `FailedComment`, which also inherits the
 * policies of `Comment` that it doesn't override. In a paginated field, `connectionDataKey` names
 * the list inside the result and `connectionDataId` the field that identifies an item. For the
 * home feed that is `order`, which is also the key of `HomeFeedComponent`, so change both
 * together.
 */
export const GQL_CACHE_CONFIG: InMemoryCacheConfig = {
  possibleTypes: {
    Activity: ['Comment', 'CommentReaction', 'Rating'],
    Comment: ['FailedComment'],
    HomeFeedComponent: Object.keys(homeFeedSelections),
    ModerationContent: ['Comment', 'Profile'],
  },
  typePolicies: addKeyFieldUndefinedGuard({
    Query: {
      fields: {
        cookingHistory: {
          keyArgs: getFilterNames,
          merge: getPaginationMergeFunction({
            connectionDataKey: 'cooking_history',
            connectionDataId: 'cooking_history_id',
          }),
        },
        cookingHistoryUsers: {
          keyArgs: false,
          merge: getPaginationMergeFunction({
            connectionDataKey: 'cooking_history_users',
            connectionDataId: 'cooking_history_user_id',
          }),
        },
        homeFeed: {
          keyArgs: false,
          merge: getPaginationMergeFunction({
            connectionDataKey: 'data',
            connectionDataId: 'order',
            keepsPages: true,
          }),
        },
        recipe: readStored('Recipe', 'recipe_id'),
        storiesComponent: readStored('StoryComponent', 'order'),
        ...commentQueryFieldPolicy,
        ...profilesQueryFieldPolicy,
      },
    },
    Recipe: {
      keyFields: ['recipe_id'],
      fields: {
        coverTrailerSource: getSourceField('cover_trailer'),
        coverVideoSource: getSourceField('cover_video'),
        coverPhotoSource: getSourceField('cover_photo'),
        deviceName: readDeviceName,
      },
    },
    RatingsAggregated: { keyFields: ['recipe_id'] },
    RatingTag: { keyFields: ['rating_tag_id'] },
    KitchenInsight: { keyFields: ['kitchen_insight_id'], fields: { videoSource: getSourceField('video') } },
    Banner: { keyFields: ['banner_id'], fields: { imageSource: getSourceField('image') } },
    BannerAction: { fields: { linkSource: getSourceField('link') } },
    ChefTip: { keyFields: ['chef_tip_id'], fields: { imageSource: getSourceField('image') } },
    Story: { keyFields: ['story_id'], fields: { imageSource: getSourceField('image') } },
    Howto: {
      keyFields: ['howto_id'],
      fields: { photoSource: getSourceField('photo'), videoSource: getSourceField('video') },
    },
    Profile: {
      keyFields: ['user_id'],
      // `pictureSource` is computed on every read, so it doesn't matter which value is stored.
      fields: { pictureSource: { read: getSourceField('display_picture', false), merge: true } },
    },
    ProfileRecipe: { keyFields: ['profile_recipe_id'] },
    HomeFeedComponent: { keyFields: ['order'] },
    // The greeting depends on the time of the request. Store only the latest greeting, so that it also reaches views
    // that requested an earlier one.
    GreetingComponent: { fields: { greeting: { keyArgs: false, merge: false } } },
    UserDevice: { keyFields: ['user_device_id'] },
    ...commentTypePolicies,
  }),
};
