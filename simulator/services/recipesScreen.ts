import type { Cloud } from '../cloud.ts';
import { screenSections } from '../content/recipesScreen.ts';
import { HttpError } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import type { Caller } from '../identity/tokens.ts';
import { findRecipes, serializeFilterPresets, serializeRecipeFields, toSearchHit } from './recipes.ts';
import { recentlyMade } from './userActivity.ts';

interface Listing {
  cloud: Cloud;
  caller: Caller;
  device_category_id?: string;
  /** Time that the app sends with its request, in ms. It must be the same for all pages of the list. */
  time: number;
}

const DAY_MS = 24 * 60 * 60 * 1000;

/** Returns the recipe of the day, which depends on the time that the app has sent. */
function chooseOfTheDay({ cloud, device_category_id, time }: Listing) {
  const filmed = findRecipes(cloud, { device_category_id }).filter((recipe) => 'cover_trailer' in recipe);
  const place = Math.floor(time / DAY_MS) % filmed.length;
  return filmed.slice(place, place + 1);
}

function fill(section: (typeof screenSections)[number], listing: Listing) {
  const { cloud, caller, device_category_id } = listing;
  const { component, filters, is_history, from_search } = section;
  if (component === 'icon_list') return serializeFilterPresets(cloud);
  if (is_history) return recentlyMade(cloud, caller, device_category_id).map(({ data }) => data);
  if (component === 'featured_video')
    return chooseOfTheDay(listing).map((recipe) => serializeRecipeFields(cloud, recipe));
  const found = findRecipes(cloud, { ...filters, device_category_id });
  return found.map((recipe) =>
    from_search ? toSearchHit(cloud, recipe) : serializeRecipeFields(cloud, recipe),
  );
}

/** The sections of the Recipes tab, without those that have no recipes for the appliance. */
const compose = (listing: Listing) =>
  screenSections
    .map(({ is_history = false, from_search = false, ...section }) => ({
      ...section,
      // Include the appliance in the filters, because the section's "See all" button uses only these.
      filters: {
        ...section.filters,
        ...(listing.device_category_id && { device_category_id: listing.device_category_id }),
      },
      options: {
        show_see_all: !['featured_video', 'icon_list'].includes(section.component),
        is_history,
        from_search,
      },
      data: fill({ ...section, is_history, from_search }, listing),
    }))
    .filter(({ data }) => data.length > 0);

export const recipesScreen = [
  route({
    method: 'GET',
    path: '/dynamic-recipes-screen',
    auth: 'bearer',
    query: { device_category_id: 'text?', limit: 'number', offset: 'number', timestamp: 'text' },
    handle({ query: { device_category_id, limit, offset, timestamp }, caller }, cloud) {
      const time = Date.parse(timestamp);
      if (!timestamp.endsWith('Z') || Number.isNaN(time)) {
        throw new HttpError(400, 'BadRequest', `${timestamp} is not a time in UTC`);
      }
      const sections = compose({ cloud, caller, device_category_id, time });
      return { data: sections.slice(offset, offset + limit), offset, timestamp, limit };
    },
  }),
];
