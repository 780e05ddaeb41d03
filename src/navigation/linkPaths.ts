import {
  getPathFromState,
  getStateFromPath,
  type NavigationState,
  type PartialState,
  type PathConfigMap,
} from '@react-navigation/native';
import { config } from '@/base/config';
import { navigationLog } from '@/base/log';
import type { RouteParams } from '@/navigation/navigateAction';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { sentryCaptureException } from '@/platform/crashReporting';

export const DEEP_LINK_PREFIX = 'torvel://';

/** Parses a JSON object from a link. Returns undefined for anything else, because any web page can write a link. */
function parseRecord(json: string): RouteParams | undefined {
  try {
    const value = JSON.parse(json);
    return typeof value === 'object' && !Array.isArray(value) ? (value ?? undefined) : undefined;
  } catch {
    return undefined;
  }
}

const parse = { analytics: parseRecord };

/**
 * Maps the paths of links to the app's screens. `initialRouteName` is the screen below the opened one, to which "Back"
 * leads.
 */
export const linkingConfig = {
  initialRouteName: SCREENS.MAIN,
  screens: {
    [SCREENS.MAIN]: {
      screens: {
        [SCREENS.COOK_CONTROL]: {
          initialRouteName: SCREENS.COOK_CONTROL_MAIN,
          screens: {
            [SCREENS.COOKER_CONTROL]: 'devices/cooker/:deviceId',
            [SCREENS.OVEN_CONTROL]: 'devices/oven/:deviceId',
          },
        },
      },
    },
    [SCREENS.ONBOARDING_MODAL]: { screens: { [SCREENS.SETUP_DEVICE]: 'onboarding' } },
    [SCREENS.RECIPE_OVERVIEW]: { path: 'recipes/:recipeId', parse },
    [SCREENS.STORIES]: 'recipes/:recipeId/story',
    [SCREENS.REPLIES]: 'comments/:parentCommentId/replies/:commentId?',
    [SCREENS.BASKET]: 'basket',
    [SCREENS.APPLIANCE_DETAILS]: { path: 'devices/:deviceId/details', parse },
    [SCREENS.ABOUT_VIDEOS]: 'support/videos/:videoId?',
    [SCREENS.APPLIANCE_SHARE_INVITATION]: 'appliance-share-invitation',
    [SCREENS.THERMOMETER_ACTIVE_COOK]: 'devices/thermometer/:deviceId/sessions/:sessionId',
  } as PathConfigMap<Record<string, object | undefined>>,
};

/** Beginnings of all addresses that open the app: the web site's address, and the app's own scheme. */
export const linkPrefixes = [config.WEBSITE_URL, DEEP_LINK_PREFIX];

function getPath(url: string): string | undefined {
  const prefix = linkPrefixes.find((start) => url.toLowerCase().startsWith(start.toLowerCase()));
  if (!prefix) return undefined;
  const path = url.slice(prefix.length);
  // Reject other web sites whose address starts with the same characters, such as "https://site.example.org" for
  // "https://site.example".
  return prefix.endsWith('/') || /^([/?#]|$)/.test(path) ? path : undefined;
}

type LinkedState = PartialState<NavigationState>;

/**
 * For some screens, the only parameters that links may pass to them. All other parameters are dropped, because any web
 * page can write a link. For example, `connectToBtOnly` would skip the check whether the appliance belongs to another
 * user, and a story would show any text as its title.
 */
const ALLOWED: Partial<Record<string, readonly string[]>> = {
  [SCREENS.SETUP_DEVICE]: ['model_number', 'deviceCategory'],
  [SCREENS.STORIES]: ['recipeId'],
};

/**
 * Parameters that only the app itself may use, to name a nested screen. They are dropped from links, where only the
 * path chooses the screen.
 */
const INNER_TARGET = ['screen', 'params'];

function dropForeignParams(state: LinkedState): LinkedState {
  const routes = state.routes.map((route) => {
    const allowed = ALLOWED[route.name];
    const isOwn = (key: string) => (allowed ? allowed.includes(key) : !INNER_TARGET.includes(key));
    const entries = Object.entries(route.params ?? {}).filter(([key]) => isOwn(key));
    if (route.name === SCREENS.SETUP_DEVICE) entries.push(['isLinked', true]);
    return {
      ...route,
      ...((allowed || route.params) && { params: Object.fromEntries(entries) }),
      ...(route.state && { state: dropForeignParams(route.state) }),
    };
  });
  return { ...state, routes } as LinkedState;
}

/**
 * Returns the navigation state for a link: the screen that it opens, and the screens to which "Back" leads. Undefined
 * if the link doesn't name a screen of the app.
 */
export function getStateFromUrl(url: string): LinkedState | undefined {
  try {
    const path = getPath(url);
    const state = path === undefined ? undefined : getStateFromPath(path, linkingConfig);
    return state && dropForeignParams(state);
  } catch (error) {
    navigationLog.error('Failed to parse a link:', error);
    return undefined;
  }
}

/** Returns a navigation state with one route. Nested targets `{ screen, params }` become nested states. */
export function constructMinimalState(name: string, params: RouteParams = {}): LinkedState {
  if (params.screen) {
    const state = constructMinimalState(params.screen as string, params.params as RouteParams | undefined);
    return { routes: [{ name, state }] };
  }
  const entries = Object.entries(params);
  if (entries.length === 0) return { routes: [{ name }] };
  const texts = entries.map(([key, value]) => [key, isStructured(value) ? JSON.stringify(value) : value]);
  return { routes: [{ name, params: Object.fromEntries(texts) }] };
}

const isStructured = (value: unknown) => typeof value === 'object' && value !== null;

/** Returns the path of a route, with a leading slash. */
export function buildRouteLink(name: ScreenName, params?: RouteParams): string {
  const path = getPathFromState(constructMinimalState(name, params), linkingConfig);
  if (!getStateFromPath(path, linkingConfig)) {
    const message = `No linking configuration available for this link ${path}`;
    navigationLog.error(message);
    sentryCaptureException({
      error: new Error(message),
      tags: { functionName: 'useRouteLinkBuilder.buildRouteLink' },
    });
  }
  return path;
}

export function buildDeepLink(name: ScreenName, params?: RouteParams): string {
  return DEEP_LINK_PREFIX + buildRouteLink(name, params);
}
