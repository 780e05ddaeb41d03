export interface AnnouncementSlide {
  header1?: string;
  /** A large line under the heading. */
  header2?: string;
  /** A picture's address. */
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
  /** "link" leaves the app, "deep_link" opens a path inside it. */
  action?: { text: string; type: 'link' | 'deep_link'; link: string };
  /** What stands in the banner's place for a moment when somebody dismisses it. */
  dismiss?: { title: string; body: string; dismissalDurationMs?: number };
}

/** Something that is shown to each person once. */
export interface RemoteItem<Content> {
  id: string;
  /** By language. */
  translations: Record<string, Content>;
}

/** What the items tell, by the prefix of their keys. */
export interface ItemContents {
  announcement_: AnnouncementContent;
  cookControlBanner_: CookControlBannerContent;
}

export type AnnouncementConfig = RemoteItem<AnnouncementContent>;
export type CookControlBannerConfig = RemoteItem<CookControlBannerContent>;

/** What the maker can change without a new release of the app, by key. */
export interface RemoteConfiguration {
  /** Offers accounts of Google and Apple. */
  feature_social_auth: boolean;
  feature_oven_start_live_activity: boolean;
  [feature: `feature_${string}`]: boolean;
  [announcement: `announcement_${string}`]: AnnouncementConfig;
  [banner: `cookControlBanner_${string}`]: CookControlBannerConfig;
}

/** What holds while the maker has said nothing. */
export type DefaultValues = Pick<
  RemoteConfiguration,
  'feature_social_auth' | 'feature_oven_start_live_activity'
>;

interface UpdateObserver {
  next(): void;
  error(error: unknown): void;
}

/** The service that the maker's values come from. */
export interface RemoteConfigClient {
  /** Gets the newest values, unless those on the phone are younger than the interval, and puts them in force. */
  start(defaults: Record<string, boolean>, minimumFetchIntervalMillis: number): Promise<void>;
  /** Puts in force what has come since. */
  activate(): Promise<unknown>;
  /** Every value in force, defaults included. */
  getAll(): Record<string, string>;
  onUpdate(observer: UpdateObserver): void;
}
