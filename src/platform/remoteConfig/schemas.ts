/*
 * Turns the raw values of the remote configuration into typed ones, with a check chosen by how the
 * key starts. Feature switches are read as plain texts, while announcements and banners are parsed
 * as JSON first and then checked field by field. The `schemas` list at the end ties each prefix to
 * its check.
 */
import { type Check, list, oneOf, optional, recordOf, shape, text } from './checks';
import type {
  AnnouncementConfig,
  AnnouncementContent,
  AnnouncementSlide,
  CookControlBannerConfig,
  CookControlBannerContent,
} from './types';

/** Describes the values whose keys start with `prefix`. */
export interface RemoteConfigParameterSchema {
  prefix: string;
  schema: Check<unknown>;
}

/**
 * Malformed JSON throws in `JSON.parse`, before the inner check runs.
 */
const createJsonSchema =
  <Value>(schema: Check<Value>): Check<Value> =>
  (value) =>
    schema(JSON.parse(text(value)));

/**
 * Compares with 'true' because the text "false" is itself truthy.
 */
export const featureSchema: Check<boolean> = (value) => oneOf(['true', 'false'])(value) === 'true';

export const announcementSlideSchema = shape<AnnouncementSlide>({
  header1: optional(text),
  header2: optional(text),
  image: optional(text),
  body: optional(text),
  action: optional(shape({ text, link: text })),
});
export const announcementContentSchema = shape<AnnouncementContent>({
  title: text,
  slides: list(announcementSlideSchema),
});
export const announcementSchema = shape<AnnouncementConfig>({
  id: text,
  translations: recordOf(announcementContentSchema),
});

/** Accepts a number, or a text that contains one, because the maker's console sometimes stores numbers as texts. */
const duration: Check<number> = (value) => {
  // Blank texts stay texts, because `Number(' ')` is 0 and would pass as a duration. So "5000"
  // becomes 5000, while " " is rejected below.
  const ms = typeof value === 'string' && value.trim() ? Number(value) : value;
  // `Number('5s')` is NaN, which has the type "number", so the type alone isn't enough.
  if (typeof ms === 'number' && Number.isFinite(ms)) return ms;
  throw new Error('Expected a number');
};

export const cookControlBannerContentSchema = shape<CookControlBannerContent>({
  title: optional(text),
  subtitle: optional(text),
  image: optional(text),
  action: optional(shape({ text, type: oneOf(['link', 'deep_link'] as const), link: text })),
  dismiss: optional(shape({ title: text, body: text, dismissalDurationMs: optional(duration) })),
});
export const cookControlBannerSchema = shape<CookControlBannerConfig>({
  id: text,
  translations: recordOf(cookControlBannerContentSchema),
});

export const schemas: readonly RemoteConfigParameterSchema[] = [
  { prefix: 'feature_', schema: featureSchema },
  { prefix: 'announcement_', schema: createJsonSchema(announcementSchema) },
  { prefix: 'cookControlBanner_', schema: createJsonSchema(cookControlBannerSchema) },
];
