import { expect, onTestFinished, test, vi } from 'vitest';
import { commands, server } from 'vitest/browser';
import { families } from '@/app/store/families';
import { rootSaga } from '@/app/store/rootSaga';
import { config } from '@/base/config';
import { isRecord } from '@/base/isRecord';
import { getCurrentRoute, resetRoot } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { authService } from '@/platform/identity';
import { splash } from '@/platform/splash';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { bendAnswers } from '@/testing/bentAnswers';
import { recordCrashReports } from '@/testing/crashReports';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';
import { rootGroups } from './rootGroups';

/** Pages are opened with the first of each id that the cloud tells, and with the record around it where they want that. */
const SUBJECTS: Record<string, { id?: string; record?: string }> = {
  recipe_id: { id: 'recipeId', record: 'recipe' },
  comment_id: { id: 'parentCommentId' },
  device_id: { id: 'deviceId' },
  basket_id: { id: 'basketId' },
  user_id: { id: 'userId' },
  session_id: { id: 'sessionId' },
  cooking_history_id: { record: 'history' },
  faq_id: { record: 'faq' },
  troubleshooting_id: { record: 'troubleshooting' },
};

/** Navigators, pages that continue what another one has begun, and those for developers. */
const SKIPPED: readonly ScreenName[] = [
  SCREENS.INTRO,
  SCREENS.MAIN,
  SCREENS.ONBOARDING_MODAL,
  SCREENS.SETUP_COOK_MODAL,
  SCREENS.CAMERA_MODAL,
  SCREENS.SAVE_FAVORITE,
  SCREENS.PREP_INGREDIENT,
  SCREENS.USER_GUIDE,
  SCREENS.WEB_VIEW,
  SCREENS.FOUR_OH_FOUR,
  SCREENS.RECIPE_AGENT,
  SCREENS.FEATURE_TOGGLE,
  SCREENS.SENTRY_TESTING,
  SCREENS.APP_RATING_TESTING,
  SCREENS.COMPONENT_LIBRARY,
  SCREENS.CLEAR_CACHED_IMAGES,
  SCREENS.LIVE_ACTIVITY_PLAYGROUND,
  SCREENS.HAPTICS_PLAYGROUND,
  SCREENS.FILE_TRANSFER,
  SCREENS.ENV_SPECIFIC_MIGRATION,
];
/** Those that ask for most. `PAGES=all npx vitest run --project views src/app/navigation/oddAnswers` opens all, in a minute or two. */
const SELECTED: readonly ScreenName[] = [
  SCREENS.RECIPE_OVERVIEW,
  SCREENS.PROFILE_PAGE,
  SCREENS.COMMENTS,
  SCREENS.BASKET,
  SCREENS.FAVORITES,
  SCREENS.APPLIANCE_DETAILS,
  SCREENS.COOKING_HISTORY,
  SCREENS.COOKING_HISTORY_DETAIL,
  SCREENS.TROUBLESHOOTING,
  SCREENS.FAQ,
];
const isOpened = (name: ScreenName) =>
  server.config.env.PAGES === 'all' ? !SKIPPED.includes(name) : SELECTED.includes(name);

/** What a page can't be opened without, as no link leads there. The page before it asks for that. */
const NEEDS: Partial<Record<ScreenName, string>> = { [SCREENS.COOKING_HISTORY_DETAIL]: 'history' };

const TABS = [SCREENS.HOME, SCREENS.COOK_CONTROL, SCREENS.RECIPES, SCREENS.MORE];

const QUIET_MS = 100;
/** The code of a page may have to be loaded, and some begin without a heading. */
const LIMIT_MS = 2000;

async function startCloud() {
  const { url, user } = await commands.openCloud();
  onTestFinished(() => commands.closeClouds());
  const host = new URL(url).host;
  for (const [name, value] of Object.entries(config)) {
    if (typeof value === 'string')
      Object.assign(config, { [name]: value.replace(/localhost:1(?!\d)/, host) });
  }
  // Who isn't signed in at the provider is signed out, too.
  await authService.signInWithEmailAndPassword('sam@example.com', 'letscook');
  return user;
}

/** Puts a null into each list of each answer, and notes what pages can be about. */
function bendLists() {
  const service = { lists: 0, answeredAt: 0, params: {} as Record<string, unknown> };
  function note(record: Record<string, unknown>) {
    for (const [name, { id, record: whole }] of Object.entries(SUBJECTS)) {
      if (typeof record[name] !== 'string') continue;
      if (id) service.params[id] ??= record[name];
      if (whole) service.params[whole] ??= structuredClone(record);
    }
  }
  function bend(value: unknown) {
    if (Array.isArray(value)) {
      for (const item of value) bend(item);
      value.unshift(null);
      service.lists += 1;
    } else if (isRecord(value)) {
      note(value);
      for (const member of Object.values(value)) bend(member);
    }
  }
  bendAnswers((body) => {
    service.answeredAt = performance.now();
    bend(body);
  });
  return service;
}

const headings = () => [...document.querySelectorAll('h1, [role=heading]')];

test('no page is lost by a null in any list of its answers', async () => {
  const user = await startCloud();
  const service = bendLists();
  const crashes = await recordCrashReports();
  splash.hide();
  const app = await renderApp({
    routes: [{ name: SCREENS.MAIN, params: { screen: SCREENS.HOME } }],
    families: [() => rootSaga(families)],
    state: {
      Auth: { user },
      Network: { netInfo: { isConnected: true, isInternetReachable: true } as never },
    },
  });

  app.dispatch(deviceActionCreators.loadDeviceCategories());
  app.dispatch(authActionCreators.syncUserDevices());

  async function open(name: ScreenName, params: Record<string, unknown>): Promise<void> {
    const openedAt = performance.now();
    const before = new Set(headings());
    resetRoot({ index: 0, routes: [{ name, params }] });
    const isThere = () => headings().some((heading) => !before.has(heading));
    do await nextFrame();
    while (!isThere() && performance.now() - openedAt < LIMIT_MS);
    const drawnAt = performance.now();
    do await nextFrame();
    while (performance.now() - Math.max(drawnAt, service.answeredAt) < QUIET_MS);
  }

  const lost: string[] = [];
  const asking: string[] = [];
  async function check(name: ScreenName, params: Record<string, unknown>): Promise<void> {
    const { lists } = service;
    await open(name, params);
    if (service.lists > lists) asking.push(getCurrentRoute()?.name ?? name);
    for (const { error, tags } of crashes.getReports()) {
      if (['ErrorBoundary', 'rootSaga'].includes(tags?.functionName)) lost.push(`${name}: ${error}`);
    }
    crashes.forget();
  }
  for (const screen of TABS) await check(SCREENS.MAIN, { screen });
  for (const { routes } of Object.values(rootGroups)) {
    for (const name of routes.filter(isOpened)) {
      const need = NEEDS[name];
      if (need) await vi.waitFor(() => expect(service.params).toHaveProperty(need));
      await check(name, { ...service.params });
    }
  }
  // Else the cloud wasn't heard, or the pages weren't drawn.
  expect(asking).toContain('CookControlMain');
  expect(lost).toEqual([]);
});
