/*
 * Starts the app for tests of the help screens, with the real `helpSaga` and a replaced `fetch`. A
 * request made by the saga is answered from the responses that the test provides, so the path from
 * the screen through the saga to the state is covered. The module also creates search results for
 * such responses.
 */
import { vi } from 'vitest';
import { renderApp } from '@/testing/renderApp';
import { helpSaga } from './service/helpSaga';

const categories = { C: 'Torvel Cooker', Q: 'Torvel Quill', O: 'Torvel MiniOven' };

type Responses = Record<string, unknown>;

/**
 * Opens screens above the app's main screen. `responses` contains the responses of the help service, keyed by the end
 * of the request's path. All other requests fail.
 */
export async function openHelp(routes: Parameters<typeof renderApp>[0]['routes'], responses: Responses = {}) {
  const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(async (input) => {
    const url = new URL(input instanceof Request ? input.url : String(input));
    // The first key that matches wins. If one key is the end of another, the longer one must come
    // first.
    const name = Object.keys(responses).find((path) => url.pathname.endsWith(path));
    if (!name)
      return Response.json({ success: false, code: 'NotFound', message: 'Nothing there' }, { status: 404 });
    return Response.json({ success: true, data: responses[name] });
  });
  // The state holds the categories by id, so each record appears under its own `category_id`.
  const records = Object.entries(categories).map(([category_id, name]) => [
    category_id,
    { category_id, name },
  ]);
  // The user's token expires in 3,600,000 ms, which is one hour, so it stays valid while a test
  // runs.
  const app = await renderApp({
    routes: [{ name: 'Main' }, ...routes],
    families: [helpSaga],
    state: {
      Auth: {
        user: { user_id: 'U1', email: 'ann@example.com', token: 'T', expires_at: Date.now() + 3_600_000 },
      },
      Device: { categories: Object.fromEntries(records) },
    },
  });
  // Returns the full URLs requested so far, including their queries. It reads the calls each time,
  // so call it after the step to be checked.
  const seen = () =>
    fetched.mock.calls.map(([input]) => String(input instanceof Request ? input.url : input));
  return { ...app, seen };
}

/** Returns groups with 20 results each, which is the maximum of a search. */
export const createTwentyResults = () =>
  Object.entries({ ...categories, NULL: 'General' }).map(([device_category_id, name]) => ({
    device_category_id,
    name,
    hits: Array.from({ length: 20 }, (_, index) => {
      // Ids count from 1 within a group: C1 is a question, C2 a problem, C3 a question again. A
      // group therefore has ten of each.
      const id = `${device_category_id}${index + 1}`;
      return index % 2
        ? {
            _id: id,
            _index: 'troubleshooting-1',
            _source: {
              troubleshooting_id: id,
              title: `Problem ${id}`,
              solutions: [{ solution_id: id, solution: 'Charge it.' }],
            },
          }
        : {
            _id: id,
            _index: 'faq-1',
            _source: { faq_id: id, question: `Question ${id}`, answer: 'In the hub.' },
          };
    }),
  }));
