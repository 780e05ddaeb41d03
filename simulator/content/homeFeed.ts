/** Types of all components of the feed. A new kind of component also needs an example in the feed below. */
export const componentTypes = `
  type Howto { howto_id: ID video_id: ID! name: String photo: String video: String }
  type Story {
    story_id: ID!
    name: String
    recipes: [Recipe]
    image: String
    recommendation_id: ID
  }
  type Greeting { image: String greeting: String wording: String }
  type ChefTip { chef_tip_id: ID! image: String tip: String }
  enum BannerVariant { large small }
  enum BannerActionVariant { link video route deep_link }
  type BannerAction { link: String text: String type: BannerActionVariant }
  type Banner {
    banner_id: ID!
    action: BannerAction
    body: String
    header: String
    image: String
    variant: BannerVariant
  }
  type KitchenInsight { kitchen_insight_id: ID! name: String recipe_id: ID video: String }

  interface HomeFeedComponent { order: Int! }
  type StoryComponent implements HomeFeedComponent { order: Int! stories: [Story] }
  type GreetingComponent implements HomeFeedComponent {
    order: Int!
    greeting(timestamp: AWSDateTime!): Greeting
  }
  type TrailerComponent implements HomeFeedComponent { order: Int! recipe: Recipe }
  type HowtosComponent implements HomeFeedComponent { order: Int! howtos: [Howto] }
  type ChefTipComponent implements HomeFeedComponent { order: Int! tip: ChefTip }
  type BannerComponent implements HomeFeedComponent { order: Int! banner: Banner }
  type KitchenInsightComponent implements HomeFeedComponent { order: Int! kitchen_insight: KitchenInsight }
  type TrendingComponent implements HomeFeedComponent { order: Int! trending: [Recipe] }`;

/** Greetings of the home feed, by the hour from which they are shown. Each picture has a light and a dark version. */
export const greetings = [
  { from: 0, name: 'night', greeting: 'Still up, <name>?', wording: 'A midnight snack takes five minutes.' },
  { from: 5, name: 'morning', greeting: 'Good morning, <name>!', wording: 'What’s for breakfast?' },
  { from: 12, name: 'day', greeting: 'Hello, <name>!', wording: 'Something good for lunch?' },
  { from: 17, name: 'evening', greeting: 'Good evening, <name>!', wording: 'Let’s make dinner.' },
];

/** Stories show several recipes in turn. Between the hours `from` and `to`, a story comes first in the feed. */
export const stories = [
  {
    name: 'Breakfast Is Served',
    from: 5,
    to: 11,
    recipes: ['salmon-bagel', 'rosemary-potatoes'],
  },
  {
    name: 'Weeknight Winners',
    from: 16,
    to: 21,
    recipes: ['dill-salmon', 'margherita-pizza', 'chickpea-curry', 'mushroom-risotto'],
  },
  { name: 'On the Grill', recipes: ['ribeye-steak', 'pulled-pork', 'dill-salmon'] },
  { name: 'One Pot, No Fuss', recipes: ['beef-stew', 'chickpea-curry', 'chicken-stock'] },
  { name: 'Sunday Roasts', recipes: ['roast-chicken', 'rosemary-potatoes'] },
  { name: 'Something Sweet', recipes: ['chocolate-chip-cookies'] },
].map((story) => ({ ...story, story_id: story.name.toLowerCase().replaceAll(/\W+/g, '-') }));

/** How-to videos: the picture, the recipe whose video is shown, and the title. */
const howtos = [
  ['beef-stew-step-1', 'beef-stew', 'Brown Meat Without Boiling It'],
  ['place-probe', 'ribeye-steak', 'Find the Thickest Part'],
  ['beef-stew-step-3', 'mushroom-risotto', 'Scrape Up What Sticks'],
  ['rosemary-potatoes', 'rosemary-potatoes', 'Get Potatoes Crisp'],
  ['mini-oven', 'margherita-pizza', 'Choose the Right Rack'],
].map(([picture, film, name = '']) => ({
  video_id: name.toLowerCase().replaceAll(' ', '-'),
  name,
  photo: `media/${picture}.jpg`,
  video: `media/films/${film}.mp4`,
}));

/**
 * The keys do double duty: they are the names that `tip` accepts and they become the
 * `chef_tip_id`. Renaming one therefore changes the id that clients see.
 */
const tips = {
  rest: 'Let a steak rest for five minutes before you cut it, so that the juices stay in the meat.',
  salt: 'Salt a chicken the day before. Its skin turns out crisp, and the meat is seasoned all through.',
};

/**
 * `keyof typeof tips` lets the compiler reject a tip that doesn't exist. The picture is a PNG
 * here, while banners use JPG: `tip('rest', 'ico_beef')` points to `media/ico_beef.png`, one of
 * the icons in `drawings.ts`.
 */
const tip = (name: keyof typeof tips, picture: string) => ({
  __typename: 'ChefTipComponent',
  tip: { chef_tip_id: name, tip: tips[name], image: `media/${picture}.png` },
});

/**
 * The id and the film are both derived from the recipe: 'pulled-pork' gives 'pulled-pork-insight'
 * and `media/films/pulled-pork.mp4`. A second insight for the same recipe would get the same id.
 */
const insight = (recipe_id: string, name: string) => ({
  __typename: 'KitchenInsightComponent',
  kitchen_insight: {
    kitchen_insight_id: `${recipe_id}-insight`,
    name,
    recipe_id,
    video: `media/films/${recipe_id}.mp4`,
  },
});

/**
 * What a tap on a banner does. The fields mirror `BannerAction` in the schema above, but all of
 * them are required here, where the schema allows null.
 */
interface Action {
  /**
   * Must stay the same set as the enum `BannerActionVariant`, since GraphQL rejects an enum value
   * that the schema doesn't list.
   */
  type: 'link' | 'video' | 'route' | 'deep_link';
  /**
   * Label of the action, such as 'Watch the video'.
   */
  text: string;
  /**
   * Its form depends on `type`: the feed below uses a screen name for 'route', a recipe path for
   * 'deep_link', a media file for 'video' and a website path for 'link'.
   */
  link: string;
}

/**
 * Derives `banner_id` from the header, so 'Dinner in 25 Minutes' becomes 'dinner-in-25-minutes'.
 * Two banners therefore need different headers, and a reworded header means a new id. Only spaces
 * are replaced; punctuation in a header would stay in the id.
 */
const banner = (
  variant: 'large' | 'small',
  picture: string,
  [header, body]: [string, string],
  action: Action,
) => ({
  __typename: 'BannerComponent',
  banner: {
    banner_id: header.toLowerCase().replaceAll(' ', '-'),
    variant,
    image: `media/${picture}.jpg`,
    header,
    body,
    action,
  },
});

/**
 * Holds just the id of the recipe, whereas the schema declares a whole `Recipe` in this place. The
 * id has to be resolved before the component matches the schema.
 */
const trailer = (recipe: string) => ({ __typename: 'TrailerComponent', recipe });

/**
 * Common shape of the entries in `homeFeed`. `__typename` names the concrete GraphQL type, which
 * an interface such as `HomeFeedComponent` needs to tell its implementations apart.
 */
interface Component {
  __typename: string;
  /** Ids of recipes. */
  recipe?: string;
  /**
   * Recipe ids too, in the order in which they are listed; the schema has `Recipe` objects here.
   */
  trending?: string[];
  /**
   * Lets entries carry their own content, such as `howtos`, `tip` or `banner`. The value is
   * `unknown`, so a reader has to narrow it first, and a misspelled field name still compiles.
   */
  [content: string]: unknown;
}

/** The components of the feed in their order. Parts that depend on the time are chosen for each request. */
export const homeFeed: Component[] = [
  { __typename: 'GreetingComponent' },
  { __typename: 'StoryComponent' },
  trailer('ribeye-steak'),
  { __typename: 'HowtosComponent', howtos },
  tip('rest', 'ico_beef'),
  trailer('beef-stew'),

  banner('large', 'first-cook', ['Your Next Cook', 'Everything is ready when you are.'], {
    type: 'route',
    text: 'Open Cook Control',
    link: 'Cook Control',
  }),
  insight('margherita-pizza', 'Why the Oven Must Be Hot First'),
  trailer('roast-chicken'),
  {
    __typename: 'TrendingComponent',
    trending: ['pulled-pork', 'chocolate-chip-cookies', 'dill-salmon', 'mushroom-risotto'],
  },
  banner('small', 'dill-salmon', ['Dinner in 25 Minutes', 'Salmon, cooked to the exact degree.'], {
    type: 'deep_link',
    text: 'See the recipe',
    link: 'recipes/dill-salmon',
  }),
  trailer('chickpea-curry'),

  tip('salt', 'ico_poultry'),
  insight('pulled-pork', 'What Smoke Does to Meat'),
  banner('large', 'mini-oven', ['Nine Ovens in One', 'A look at what the mini oven can do.'], {
    type: 'video',
    text: 'Watch the video',
    link: 'media/films/chocolate-chip-cookies.mp4',
  }),
  trailer('chocolate-chip-cookies'),
  banner('small', 'place-probe', ['Meet the Family', 'Thermometers, cookers and ovens.'], {
    type: 'link',
    text: 'Our products',
    link: 'website/products',
  }),
  trailer('salmon-bagel'),
];
