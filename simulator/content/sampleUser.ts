/*
 * Fills a cloud with a sample user, a friend and the records that link them. addSampleUser creates
 * the account, then derives owner and date of the records from one stamp function, which it also
 * hands to addOpinions for comments, likes and ratings. Cooks, notices and opinions come from the
 * neighbouring content modules, where they have only an age in hours. That age goes into the ids
 * of cooks, notices and comments, so it must be unique within each of these groups.
 */
import type { Cloud } from '../cloud.ts';
import { commentsOf, createCommentRecord, reactionsOf } from '../graphql/commentRecords.ts';
import { ratingsOf } from '../graphql/recipes.ts';
import { type Account, createAccount, findByEmail, getPasswordChange } from '../identity/accounts.ts';
import { appliancesOf, createBoxedProbes, probesOf } from '../services/appliances.ts';
import { addRecipesToBasket, currentBasketOf, saveBasket } from '../services/baskets.ts';
import { profilesOf } from '../services/profiles.ts';
import { likesOf } from '../services/recipes.ts';
import { favoritesOf, historyOf, noticesOf, participantsOf } from '../services/userActivity.ts';
import { getOrCreateUserRecord } from '../services/userRecords.ts';
import { friendsCook, sampleCooks, sampleFavourite } from './sampleCooks.ts';
import { hub, sampleAppliances } from './sampleKitchen.ts';
import { sampleNotices } from './sampleNotices.ts';
import { sampleCommentLikes, sampleComments, sampleRatings, sampleReplies } from './sampleOpinions.ts';

const email = 'sam@example.com';
const HOUR_MS = 3_600_000;

/**
 * Lives in the module and not in a cloud, so all clouds in the process share it.
 */
let password: Account['password'];

/**
 * Returns the sign-in data of a sample user. All sample users have the same password. It is hashed only once, because
 * hashing is slow on purpose and tests often start the simulator.
 */
function signInOf(address: string): Pick<Account, 'password' | 'providers'> {
  // The address isn't passed in, so the result can serve every sample user.
  password ??= getPasswordChange({}, 'letscook').password;
  return { password, providers: [{ providerId: 'password', rawId: address }] };
}

/** Adds a friend, who can use a phone of her own. */
function addFriend(cloud: Cloud): void {
  const address = 'nora@example.com';
  // The id is fixed, because addSampleUser refers to the friend as 'nora' when it adds her cook
  // and her participation.
  const account = { email: address, emailVerified: true, displayName: 'Rye, Nora', id: 'nora' };
  getOrCreateUserRecord(cloud, createAccount(cloud, { ...account, ...signInOf(address) }));
}

/** Adds a user who has cooked with the app for a while, so that a newcomer can look around at once. */
export function addSampleUser(cloud: Cloud): void {
  // Protects the friend too, since addFriend has no check of its own.
  if (findByEmail(cloud, email)) return;
  const account = createAccount(cloud, {
    email,
    emailVerified: true,
    displayName: 'Baker, Sam',
    ...signInOf(email),
  });
  const user_id = account.id;
  const stamp = (hours: number) => ({
    user_id,
    created_at: new Date(cloud.now() - hours * HOUR_MS).toISOString(),
  });

  getOrCreateUserRecord(cloud, account);
  profilesOf(cloud).put(user_id, {
    user_id,
    username: 'sam.cooks',
    bio: 'Sunday roasts and weekday shortcuts.',
    use_default_picture: true,
    profile_default_image_id: 'carrot',
    recipe_ids: ['dill-salmon', 'salmon-bagel', 'rosemary-potatoes'],
  });
  addOpinions(cloud, stamp);
  for (const appliance of sampleAppliances) {
    appliancesOf(cloud).put({ ...appliance, owner: user_id, first_connected_at: stamp(2000).created_at });
  }
  for (const probe of createBoxedProbes(hub?.device_id ?? '', 2))
    probesOf(cloud).put({ ...probe, owner: user_id });
  // Stores a cook and returns its id, which join needs. The owner may be somebody else, but the id
  // starts with the sample user's id in either case: the friend's cook gets the id ending in -98.
  const addCook = ({ hoursAgo, data, ...cook }: (typeof sampleCooks)[number], owner = user_id) => {
    const { created_at } = stamp(hoursAgo);
    const cooking_history_id = `${user_id}-${hoursAgo}`;
    const entry = { ...cook, user_id: owner, created_at, updated_at: created_at, cooking_history_id };
    // The cast only satisfies the type. An entry whose data is a string is stored as that string.
    historyOf(cloud).put(cooking_history_id, {
      ...entry,
      data: data as Record<string, unknown>,
      cooking_key: undefined,
    });
    return cooking_history_id;
  };
  // Records that somebody took part in a cook. user_id must come after the stamp, which would
  // otherwise put the sample user in place of the participant.
  const join = (cooking_history_id: string, participantId: string, hours: number) =>
    participantsOf(cloud).put(`${cooking_history_id}-${participantId}`, {
      cooking_history_user_id: `${cooking_history_id}-${participantId}`,
      cooking_history_id,
      status: 'JOINED',
      ...stamp(hours),
      user_id: participantId,
    });
  addFriend(cloud);
  for (const cook of sampleCooks) addCook(cook);
  join(addCook(friendsCook, 'nora'), user_id, friendsCook.hoursAgo);
  // This is the id that addCook gave the steak cook of 26 hours ago. If its hoursAgo changes in
  // sampleCooks.ts, both numbers here must follow.
  for (const friend of ['nora', 'emil']) join(`${user_id}-26`, friend, 26);
  for (const recipe_id of ['ribeye-steak', 'mushroom-risotto']) {
    likesOf(cloud).put(`${user_id}/${recipe_id}`, { user_id, recipe_id });
  }
  const basket = addRecipesToBasket(currentBasketOf(cloud, user_id), ['chickpea-curry', 'rosemary-potatoes']);
  saveBasket(cloud, { ...basket, platform_id: 'instacart', status: 'PURCHASED' });
  favoritesOf(cloud).put(`${user_id}-rice`, {
    ...stamp(160),
    favorite_calculation_id: `${user_id}-rice`,
    ...sampleFavourite,
  });
  // Add the newest notice last, because the service lists the latest record first.
  for (const { hoursAgo, is_new = false, ...notice } of sampleNotices.toReversed()) {
    // Built from the age, so the notice from 0.1 hours ago has an id that ends in -notice-0.1.
    const notification_id = `${user_id}-notice-${hoursAgo}`;
    noticesOf(cloud).put(notification_id, { ...notice, ...stamp(hoursAgo), is_new, notification_id });
  }
}

/**
 * The function already knows the user and the clock, so addOpinions needs neither.
 */
type Stamp = (hoursAgo: number) => { user_id: string; created_at: string };

function addOpinions(cloud: Cloud, stamp: Stamp) {
  const addComment = (
    comment: { recipe_id: string; message: string; parent_id?: string },
    hoursAgo: number,
  ) => {
    // Comments and replies share these ids, so a reply must not have the age of a comment.
    const comment_id = `sam-${hoursAgo}`;
    commentsOf(cloud).put(comment_id, createCommentRecord({ ...stamp(hoursAgo), ...comment, comment_id }));
  };
  for (const { hoursAgo, ...comment } of sampleComments) addComment(comment, hoursAgo);
  for (const { hoursAgo, ...reply } of sampleReplies) {
    // A reply needs the recipe of its parent, whose id is the recipe's id plus a number. Only the
    // last number is cut off: 'ribeye-steak-1' becomes 'ribeye-steak'.
    addComment({ ...reply, recipe_id: reply.parent_id.replace(/-\d+$/, '') }, hoursAgo);
  }
  for (const { hoursAgo, comment_id } of sampleCommentLikes) {
    // Derived from the comment, so there is one like for each comment.
    const comment_reaction_id = `sam-likes-${comment_id}`;
    const reaction = { comment_reaction_id, comment_id, ...stamp(hoursAgo), type: 'LIKE' } as const;
    reactionsOf(cloud).put(comment_reaction_id, reaction);
  }
  for (const { hoursAgo, ...rated } of sampleRatings) {
    // One rating for each recipe. A second entry for the same recipe in sampleRatings would get
    // the same id.
    const rating_id = `sam-rates-${rated.recipe_id}`;
    ratingsOf(cloud).put(rating_id, { rating_id, ...stamp(hoursAgo), ...rated, tags: [] });
  }
}
