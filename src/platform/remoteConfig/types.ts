export interface AnnouncementSlide {
  header1?: string;
  /** A large line below the first header. */
  header2?: string;
  /** Address of a picture. */
  image?: string;
  body?: string;
  action?: { text: string; link: string };
}

export interface AnnouncementContent {
  title: string;
  slides: AnnouncementSlide[];
}

export interface CookControlBannerContent {
  title?: string;
  subtitle?: string;
  image?: string;
  /** "link" opens an address outside of the app, "deep_link" a path inside it. */
  action?: { text: string; type: 'link' | 'deep_link'; link: string };
  /** Text that briefly replaces a banner that the user has dismissed. */
  dismiss?: { title: string; body: string; dismissalDurationMs?: number };
}

/** An announcement or a banner, which each user sees once. */
export interface RemoteItem<Content> {
  id: string;
  /** Content, keyed by language. */
  translations: Record<string, Content>;
}

/** For each prefix of keys, the type of the items' content. */
export interface RemoteItemContents {
  announcement_: AnnouncementContent;
  cookControlBanner_: CookControlBannerContent;
}

export type AnnouncementConfig = RemoteItem<AnnouncementContent>;
export type CookControlBannerConfig = RemoteItem<CookControlBannerContent>;

/** Values that the maker can change without a new release of the app, keyed by name. */
export interface RemoteConfiguration {
  /** Whether users can sign in with Google and Apple. */
  feature_social_auth: boolean;
  feature_oven_start_live_activity: boolean;
  [feature: `feature_${string}`]: boolean;
  [announcement: `announcement_${string}`]: AnnouncementConfig;
  [banner: `cookControlBanner_${string}`]: CookControlBannerConfig;
}

/** Values that apply until the maker sets others. */
export type RemoteConfigDefaults = Pick<
  RemoteConfiguration,
  'feature_social_auth' | 'feature_oven_start_live_activity'
>;

interface UpdateObserver {
  next(): void;
  error(error: unknown): void;
}

/** Service that provides the maker's values. */
export interface RemoteConfigClient {
  /** Loads the latest values and activates them. Uses the stored values if they are newer than the interval. */
  start(defaults: Record<string, boolean>, minimumFetchIntervalMillis: number): Promise<void>;
  /** Activates the values that have arrived since the last activation. */
  activate(): Promise<unknown>;
  /** Returns all active values, including defaults. */
  getAll(): Record<string, string>;
  onUpdate(observer: UpdateObserver): void;
}
