import { beforeAll, vi } from 'vitest';
import { commands, server } from 'vitest/browser';
import { rootGroups } from '@/app/navigation/rootTable';
import { families } from '@/app/store/families';
import { rootSaga } from '@/app/store/rootSaga';
import { config } from '@/base/config';
import { isRecord } from '@/base/isRecord';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { authService } from '@/platform/identity';
import { splash } from '@/platform/splash';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { modifyResponses } from './modifyResponses';
import { renderApp } from './renderApp';
import { awaitStableValue, nextFrame } from './waitUntil';

/**
 * Names of the parameters that pages need, keyed by the kind of id in the cloud's responses. The parameter `id` gets
 * the first id of this kind, and `record` the record that contains the id.
 */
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

/** Pages that are never opened: navigators, pages that continue a previous one, and pages for developers. */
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

/**
 * The parameter that a page needs, for pages whose data normally come from the previous page. The test waits until the
 * cloud has sent these data.
 */
const NEEDS: Partial<Record<ScreenName, string>> = { [SCREENS.COOKING_HISTORY_DETAIL]: 'history' };

const TABS = [SCREENS.HOME, SCREENS.COOK_CONTROL, SCREENS.RECIPES, SCREENS.MORE];

/** How long to wait for a page's heading. Its code may still have to load, and some pages have no heading. */
const LIMIT_MS = 2000;

/** One cloud for all tests of a file and their retries, because the app keeps using the first address. */
let cloud: Awaited<ReturnType<typeof commands.openCloud>>;
beforeAll(async () => {
  cloud = await commands.openCloud();
  const { host } = new URL(cloud.url);
  for (const [name, value] of Object.entries(config)) {
    if (typeof value === 'string')
      Object.assign(config, { [name]: value.replace(/localhost:1(?!\d)/, host) });
  }
  return () => commands.closeCloud(cloud.url);
});

const headings = () => [...document.querySelectorAll('h1, [role=heading]')];

interface Visit {
  /**
   * Pages to open in addition to the tabs. `PAGES=all` in the environment opens all pages, which takes a minute or two.
   */
  pages: readonly ScreenName[];
  /** Changes the services' responses. */
  bend?: (body: unknown) => void;
  checkPage(page: ScreenName, app: Awaited<ReturnType<typeof renderApp>>): unknown;
}

/** Opens the app's pages one after the other, for a user who has appliances. The cloud runs beside the test. */
export async function visitPages({ pages, bend, checkPage }: Visit): Promise<void> {
  // Log in at the identity provider, too. The app logs out users who aren't logged in there.
  await authService.signInWithEmailAndPassword('sam@example.com', 'letscook');
  const params: Record<string, unknown> = {};
  function collectParams(value: unknown) {
    if (Array.isArray(value)) return value.forEach(collectParams);
    if (!isRecord(value)) return;
    for (const [name, { id, record }] of Object.entries(SUBJECTS)) {
      if (typeof value[name] !== 'string') continue;
      if (id) params[id] ??= value[name];
      if (record) params[record] ??= structuredClone(value);
    }
    Object.values(value).forEach(collectParams);
  }
  const countAwaited = modifyResponses((body) => {
    collectParams(body);
    bend?.(body);
  });
  splash.hide();
  const app = await renderApp({
    routes: [{ name: SCREENS.MAIN, params: { screen: SCREENS.HOME } }],
    families: [() => rootSaga(families)],
    state: {
      Auth: { user: cloud.user },
      Network: { netInfo: { isConnected: true, isInternetReachable: true } as never },
    },
  });
  app.dispatch(deviceActionCreators.loadDeviceCategories());
  app.dispatch(authActionCreators.syncUserDevices());

  async function visit(name: ScreenName, params: Record<string, unknown>): Promise<void> {
    const openedAt = performance.now();
    const before = new Set(headings());
    resetRoot({ index: 0, routes: [{ name, params }] });
    const hasNewHeading = () => headings().some((heading) => !before.has(heading));
    do await nextFrame();
    while (!hasNewHeading() && performance.now() - openedAt < LIMIT_MS);
    while ((await awaitStableValue(countAwaited)) > 0);
    await checkPage(name, app);
  }
  const isOpened = (name: ScreenName) =>
    server.config.env.PAGES === 'all' ? !SKIPPED.includes(name) : pages.includes(name);
  for (const screen of TABS) await visit(SCREENS.MAIN, { screen });
  const names = Object.values(rootGroups).flatMap(({ screens }) => Object.keys(screens) as ScreenName[]);
  for (const name of names.filter(isOpened)) {
    const requiredParam = NEEDS[name];
    if (requiredParam) await vi.waitUntil(() => params[requiredParam], { timeout: 30_000 });
    await visit(name, { ...params });
  }
}
