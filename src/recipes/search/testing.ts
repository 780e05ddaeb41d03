/*
 * Renders the Recipes tab for tests, with `searchSaga` running against a stubbed `fetch`.
 * `openRecipesTab` returns the app together with `service`, which stays live: tests change `total`
 * and `refusals` to steer later answers, and read `asked` to see which searches were sent. Logged
 * analytics events collect in `events`.
 */
import { onTestFinished, vi } from 'vitest';
import { SCREENS } from '@/navigation/screens';
import { provideAnalyticsSink } from '@/platform/analytics';
import type { SearchSliceState } from '@/state/search/types';
import { createRestResponse } from '@/testing/mockClockAndFetch';
import { renderApp } from '@/testing/renderApp';
import { recipes as cookbook } from '../../../simulator/content/recipes';
import { searchSaga } from './searchSaga';

export const createHits = (count: number, from = 0) =>
  Array.from({ length: count }, (_, place) => {
    // The recipes repeat when the cookbook runs out, but names and ids stay unique because they
    // use the running number: `from` 15 starts with "Recipe 16".
    const recipe = cookbook[(from + place) % cookbook.length];
    const name = `Recipe ${from + place + 1}`;
    return { _id: name, _source: { ...recipe, recipe_id: name, name, cover_photo: undefined } };
  });

/** Opens the Recipes tab with a simulated service that finds `service.total` recipes. */
export async function openRecipesTab(Search: Partial<SearchSliceState> = {}) {
  const service = { total: 40, refusals: 0, asked: [] as string[] };
  const events: object[] = [];
  provideAnalyticsSink({
    setUserAttribute: vi.fn(),
    setEndpointAttribute: vi.fn(),
    setCampaign: vi.fn(),
    setScreen: vi.fn(),
    logEvent: (name, parameters) => void events.push({ name, ...parameters }),
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  vi.stubGlobal('fetch', async (address: string) => {
    const { pathname, searchParams: query } = new URL(address);
    // A missing parameter becomes 0, because `Number(null)` is 0.
    const [size = 0, from = 0] = ['size', 'from'].map((key) => Number(query.get(key)));
    if (pathname.endsWith('/search-suggest')) {
      const text = query.get('search_text');
      const options = text ? [{ _id: 'soup', text: `${text} soup` }] : [];
      return createRestResponse({ suggest: { 'tag-suggestions': [{ options }] } });
    }
    if (pathname.endsWith('/more-like-this'))
      return createRestResponse({ hits: { hits: createHits(2, 90) } });
    // Other requests succeed with an empty list.
    if (!pathname.endsWith('/search')) return createRestResponse([]);
    // Don't count requests for popular recipes as searches. They have another size.
    const isSearch = size === 15;
    // Refused searches are recorded too. The text "soup" sorted by `total_likes-desc` at offset 15
    // gives `'soup total_likes-desc 15'`; difficulty levels, if present, take the place of the
    // sort order.
    if (isSearch)
      service.asked.push(
        [query.get('search_text'), query.get('difficulty_levels') ?? query.get('sort_by'), from].join(' '),
      );
    // Each refusal uses up one of `refusals`, so with 2 the third search succeeds.
    if (isSearch && service.refusals > 0) {
      service.refusals -= 1;
      return Response.json({ success: false, message: 'Not now' }, { status: 400 });
    }
    // With a total of 40, a search for 15 recipes from offset 30 gets the last 10. Other sizes are
    // filled completely when they start at 0.
    const total = isSearch ? service.total : size;
    return createRestResponse({
      hits: { total: { value: total }, hits: createHits(Math.min(size, total - from), from) },
    });
  });
  const app = await renderApp({
    routes: [{ name: SCREENS.MAIN, params: { screen: SCREENS.RECIPES } }],
    families: [searchSaga],
    state: {
      Auth: { user: { user_id: 'U1', token: 'T', expires_at: Date.now() + 3600_000 } },
      Network: { netInfo: { isInternetReachable: true } as never },
      Device: { categories: { quill: { category_id: 'quill', name: 'Quill', short_code: 'ST' } } },
      RecipesHome: { currentDeviceCategoryId: 'all-recipes' },
      Search,
    },
  });
  return { ...app, service, events };
}
