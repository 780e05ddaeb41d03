import type { BannerActionVariant, BannerVariant } from '@/cloud/graphql/enums';
import type { Selection } from './covering';
import type { MediaSource, ProfileRecipe } from './profileTypes';

/** A recipe as the feed's rows, stories and trailers show it. */
export interface HomeRecipe {
  recipe_id: string;
  cover_photo: string | null;
  coverPhotoSource: MediaSource;
  cover_trailer: string | null;
  coverTrailerSource: MediaSource;
  total_likes: number | null;
  name: string | null;
  /** The model number of the appliance that it is written for. */
  device_used: string | null;
  difficulty_level: string | null;
  /** In seconds. */
  total_time: number | null;
  tags: ({ name: string | null } | null)[] | null;
  /** The appliance's name: null without a model, empty for an unknown one. */
  deviceName: string | null;
  /** Whether the signed-in person likes it. */
  liked: boolean | null;
  /** The first is the author. */
  profiles: ProfileRecipe[] | null;
}

export interface Story {
  story_id: string;
  name: string | null;
  /** The story's pages. */
  recipes: HomeRecipe[] | null;
  image: string | null;
  imageSource: MediaSource;
  recommendation_id: string | null;
}

export interface Greeting {
  /** Holds "{theme}" in the place of "light" or "dark". */
  image: string | null;
  /** Holds a placeholder in angle brackets in the place of the first name. */
  greeting: string | null;
  /** What stands below. */
  wording: string | null;
}

/** A short film about a knack. */
interface HowtoVideo {
  video_id: string;
  name: string | null;
  photo: string | null;
  photoSource: MediaSource;
  video: string | null;
  videoSource: MediaSource;
}

export interface ChefTip {
  chef_tip_id: string;
  image: string | null;
  imageSource: MediaSource;
  tip: string | null;
}

export interface BannerAction {
  /** A web address, a film, a route or a path in the app, as the type says. */
  link: string | null;
  linkSource: MediaSource;
  /** What the button says. */
  text: string | null;
  type: BannerActionVariant | null;
}

export interface Banner {
  action: BannerAction | null;
  banner_id: string;
  body: string | null;
  header: string | null;
  image: string | null;
  imageSource: MediaSource;
  variant: BannerVariant | null;
}

export interface KitchenInsight {
  kitchen_insight_id: string;
  name: string | null;
  recipe_id: string | null;
  video: string | null;
  videoSource: MediaSource;
}

/** `order` numbers it within the feed and is its identity. */
interface Component<Name extends string> {
  __typename: Name;
  order: number;
}

export type StoryComponent = Component<'StoryComponent'> & { stories: Story[] | null };
export type GreetingComponent = Component<'GreetingComponent'> & { greeting: Greeting | null };
export type TrailerComponent = Component<'TrailerComponent'> & { recipe: HomeRecipe | null };
export type HowtosComponent = Component<'HowtosComponent'> & { howtos: HowtoVideo[] | null };
export type ChefTipComponent = Component<'ChefTipComponent'> & { tip: ChefTip | null };
export type BannerComponent = Component<'BannerComponent'> & { banner: Banner | null };
export type KitchenInsightComponent = Component<'KitchenInsightComponent'> & {
  kitchen_insight: KitchenInsight | null;
};
export type TrendingComponent = Component<'TrendingComponent'> & { trending: HomeRecipe[] | null };

/** One item of the home feed. */
export type HomeFeedComponent =
  | StoryComponent
  | GreetingComponent
  | TrailerComponent
  | HowtosComponent
  | ChefTipComponent
  | BannerComponent
  | KitchenInsightComponent
  | TrendingComponent;

/** Where the phone finds a picture or a film: the cache knows. */
export const sourceOf = <Field extends string>(field: Field) =>
  ({ [`${field}Source @client`]: ['uri'] }) as unknown as {
    readonly [Key in `${Field}Source @client`]: readonly ['uri'];
  };

/** What the feed asks of each kind, in this order. */
export const homeFeedSelections = {
  StoryComponent: ['order', { stories: ['...Story'] }],
  GreetingComponent: ['order', { 'greeting(timestamp)': ['image', 'greeting', 'wording'] }],
  TrailerComponent: ['order', { recipe: ['...HomeRecipe'] }],
  HowtosComponent: [
    'order',
    { howtos: ['video_id', 'name', 'photo', sourceOf('photo'), 'video', sourceOf('video')] },
  ],
  ChefTipComponent: ['order', { tip: ['chef_tip_id', 'image', sourceOf('image'), 'tip'] }],
  BannerComponent: [
    'order',
    {
      banner: [
        { action: ['link', sourceOf('link'), 'text', 'type'] },
        'banner_id',
        'body',
        'header',
        'image',
        sourceOf('image'),
        'variant',
      ],
    },
  ],
  KitchenInsightComponent: [
    'order',
    { kitchen_insight: ['kitchen_insight_id', 'name', 'recipe_id', 'video', sourceOf('video')] },
  ],
  TrendingComponent: ['order', { trending: ['...HomeRecipe'] }],
} as const satisfies Record<HomeFeedComponent['__typename'], readonly Selection[]>;

export interface HomeFeedPage {
  /** The place of the next page. */
  after: string | null;
  has_more: boolean | null;
  total: number | null;
  data: HomeFeedComponent[] | null;
}
