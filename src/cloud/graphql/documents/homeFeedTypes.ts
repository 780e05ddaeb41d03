import type { BannerActionVariant, BannerVariant } from '@/cloud/graphql/enums';
import type { MediaSource, ProfileRecipe } from './profileTypes';
import type { Selection } from './selections';

/** A recipe in the rows, stories and trailers of the home feed. */
export interface HomeRecipe {
  recipe_id: string;
  cover_photo: string | null;
  coverPhotoSource: MediaSource;
  cover_trailer: string | null;
  coverTrailerSource: MediaSource;
  total_likes: number | null;
  name: string | null;
  /** Model number of the recipe's appliance. */
  device_used: string | null;
  difficulty_level: string | null;
  /** In seconds. */
  total_time: number | null;
  tags: ({ name: string | null } | null)[] | null;
  /** Name of the appliance. Null without a model, empty for an unknown model. */
  deviceName: string | null;
  /** Whether the signed-in user likes the recipe. */
  liked: boolean | null;
  /** The first profile is the author's. */
  profiles: ProfileRecipe[] | null;
}

export interface Story {
  story_id: string;
  name: string | null;
  /** Each recipe is a page of the story. */
  recipes: HomeRecipe[] | null;
  image: string | null;
  imageSource: MediaSource;
  recommendation_id: string | null;
}

export interface Greeting {
  /** Address with the placeholder "{theme}", which the app replaces by "light" or "dark". */
  image: string | null;
  /** Contains a placeholder in angle brackets for the first name. */
  greeting: string | null;
  /** Text below the greeting. */
  wording: string | null;
}

/** Short video about a cooking technique. */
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
  /** Where the button leads: a website, video, route or path in the app, depending on `type`. */
  link: string | null;
  linkSource: MediaSource;
  /** Label of the button. */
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

/** `order` is the component's position in the feed, and also its id. */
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

export type HomeFeedComponent =
  | StoryComponent
  | GreetingComponent
  | TrailerComponent
  | HowtosComponent
  | ChefTipComponent
  | BannerComponent
  | KitchenInsightComponent
  | TrendingComponent;

/** Selects the source that a view needs to load a picture or video. The cache computes it from the field's address. */
export const selectMediaSource = <Field extends string>(field: Field) =>
  ({ [`${field}Source @client`]: ['uri'] }) as unknown as {
    readonly [Key in `${Field}Source @client`]: readonly ['uri'];
  };

/** Fields that the feed requests for each type of component. */
export const homeFeedSelections = {
  StoryComponent: ['order', { stories: ['...Story'] }],
  GreetingComponent: ['order', { 'greeting(timestamp)': ['image', 'greeting', 'wording'] }],
  TrailerComponent: ['order', { recipe: ['...HomeRecipe'] }],
  HowtosComponent: [
    'order',
    {
      howtos: ['video_id', 'name', 'photo', selectMediaSource('photo'), 'video', selectMediaSource('video')],
    },
  ],
  ChefTipComponent: ['order', { tip: ['chef_tip_id', 'image', selectMediaSource('image'), 'tip'] }],
  BannerComponent: [
    'order',
    {
      banner: [
        { action: ['link', selectMediaSource('link'), 'text', 'type'] },
        'banner_id',
        'body',
        'header',
        'image',
        selectMediaSource('image'),
        'variant',
      ],
    },
  ],
  KitchenInsightComponent: [
    'order',
    { kitchen_insight: ['kitchen_insight_id', 'name', 'recipe_id', 'video', selectMediaSource('video')] },
  ],
  TrendingComponent: ['order', { trending: ['...HomeRecipe'] }],
} as const satisfies Record<HomeFeedComponent['__typename'], readonly Selection[]>;

export interface HomeFeedPage {
  /** Cursor of the next page. */
  after: string | null;
  has_more: boolean | null;
  total: number | null;
  data: HomeFeedComponent[] | null;
}
