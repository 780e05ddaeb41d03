/*
 * Puts together the sample user's notices: a handwritten one for each kind, followed by a long run
 * about recipes that fills a second page. Small helpers build the link to a recipe or a screen.
 * The result is ordered from newest to oldest, and addSampleUser relies on this when it reverses
 * the list before storing it.
 */
import { recipes } from './recipes.ts';
import { cooker, hub, oven } from './sampleKitchen.ts';

interface SampleNotice {
  /**
   * May be a fraction: 0.1 is six minutes. It becomes part of the notice's id, so it must be
   * unique. The recipe notices start at 100 and go up by 168 (268, 436 and so on), clear of the
   * handwritten ones, which end at 70.
   */
  hoursAgo: number;
  title: string;
  body: string;
  /**
   * Left out means false.
   */
  is_new?: boolean;
  /** Selects the kind of picture for notices about a cook. */
  category?: string;
  image?: string;
  /**
   * Values are flat strings, so nested data must be turned into JSON text first, as toRoute does.
   */
  notification_data?: Record<string, string | undefined>;
}

const photoOf = (recipeId: string) => `https://torvel-recipes.s3.amazonaws.com/${recipeId}.jpg`;

/**
 * This category is part of the link data and separate from the notice's own category.
 */
const toRecipe = (recipe_id: string) => ({ type: 'recipe', category: '3', recipe_id });
/**
 * JSON.stringify leaves out parameters that are undefined. toRoute('Comments', { recipeId:
 * 'ribeye-steak' }) gives the navigation text
 * {"routeName":"Comments","params":{"recipeId":"ribeye-steak"}}.
 */
const toRoute = (routeName: string, params: object) => ({
  type: 'navigation',
  navigation: JSON.stringify({ routeName, params }),
});

/** A notice of each kind, the newest first. */
const kinds: SampleNotice[] = [
  {
    hoursAgo: 0.1,
    title: 'Mini Oven',
    body: 'The oven has reached 400°F. *Put the food in.*',
    is_new: true,
    category: '2',
    notification_data: { url: `torvel://devices/oven/${oven?.device_id}` },
  },
  {
    hoursAgo: 3,
    title: 'Dinner in 25 minutes',
    body: 'Salmon with dill butter, taken out at just the right moment.',
    is_new: true,
    image: photoOf('dill-salmon'),
    notification_data: toRecipe('dill-salmon'),
  },
  {
    hoursAgo: 5,
    title: 'Access declined',
    body: 'Nora would rather not share Smoker Quill.',
    is_new: true,
    notification_data: {
      type: 'device_sharing',
      icon: 'ico_steak.png',
      data: JSON.stringify({ shared_device_id: 'declined', status: 'REJECTED' }),
    },
  },
  {
    hoursAgo: 20,
    title: 'Nora replied to your comment',
    body: 'Try it with a splash of lemon!',
    image: photoOf('ribeye-steak'),
    notification_data: toRoute('Comments', { recipeId: 'ribeye-steak' }),
  },
  {
    hoursAgo: 30,
    title: 'Grill Quill',
    body: 'An update brings a louder alarm and a steadier connection to the probes.',
    category: '2',
    notification_data: toRoute('ApplianceDetails', { deviceId: hub?.device_id }),
  },
  {
    hoursAgo: 50,
    title: 'Old Pot',
    body: 'The pressure has been released. You can open the lid.',
    category: '2',
    notification_data: { url: 'torvel://devices/cooker/given-away' },
  },
  {
    hoursAgo: 60,
    title: 'Big Pot',
    body: 'Your rice is done.',
    category: '2',
    notification_data: { url: `torvel://devices/cooker/${cooker?.device_id}` },
  },
  {
    hoursAgo: 70,
    title: 'Welcome to Torvel',
    body: 'Messages from your appliances and the app will appear here.',
  },
];

/** Enough notices for a second page. */
const newRecipeNotices = Array.from({ length: 3 }, () => recipes)
  .flat()
  .map(
    ({ recipe_id, name }, week): SampleNotice => ({
      hoursAgo: 100 + 24 * 7 * week,
      title: 'New this week',
      body: name,
      image: photoOf(recipe_id),
      notification_data: toRecipe(recipe_id),
    }),
  );

/** The sample user's notices, the newest first. */
export const sampleNotices = [...kinds, ...newRecipeNotices];
