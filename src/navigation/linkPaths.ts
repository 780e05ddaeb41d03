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

/** Any web page can write a link: what is no record counts as absent. */
function parseRecord(json: string): RouteParams | undefined {
  try {
    const value = JSON.parse(json);
    return typeof value === 'object' && !Array.isArray(value) ? (value ?? undefined) : undefined;
  } catch {
    return undefined;
  }
}

const parse = { analytics: parseRecord };

/** The paths that links may name, where their routes sit, and what lies below a route that a link opens. */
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

/** The addresses that belong to the app: the web site's and its own scheme. */
export const linkPrefixes = [config.WEBSITE_URL, DEEP_LINK_PREFIX];

function getPath(url: string): string | undefined {
  const prefix = linkPrefixes.find((start) => url.toLowerCase().startsWith(start.toLowerCase()));
  if (!prefix) return undefined;
  const path = url.slice(prefix.length);
  // "https://site.example.org" doesn't belong to "https://site.example".
  return prefix.endsWith('/') || /^([/?#]|$)/.test(path) ? path : undefined;
}

type LinkedState = PartialState<NavigationState>;

/** Any web page may ask to add an appliance, but not that its owner isn't asked for. */
const ALLOWED: Partial<Record<string, readonly string[]>> = {
  [SCREENS.SETUP_DEVICE]: ['model_number', 'deviceCategory'],
};

/** By these the app itself names a screen within another: the path alone says where a link leads. */
const INNER_TARGET = ['screen', 'params'];

function dropForeignParams(state: LinkedState): LinkedState {
  const routes = state.routes.map((route) => {
    const allowed = ALLOWED[route.name];
    const isOwn = (key: string) => (allowed ? allowed.includes(key) : !INNER_TARGET.includes(key));
    const entries = Object.entries(route.params ?? {}).filter(([key]) => isOwn(key));
    return {
      ...route,
      ...((allowed || route.params) && { params: Object.fromEntries(entries) }),
      ...(route.state && { state: dropForeignParams(route.state) }),
    };
  });
  return { ...state, routes } as LinkedState;
}

/** The screens that a link opens, with those below them; nothing when it names none of the app's. */
export function getStateFromUrl(url: string): LinkedState | undefined {
  try {
    const path = getPath(url);
    const state = path === undefined ? undefined : getStateFromPath(path, linkingConfig);
    return state && dropForeignParams(state);
  } catch (error) {
    navigationLog.error('Link not understood:', error);
    return undefined;
  }
}

/** A state with one route. Nested targets `{ screen, params }` become nested states. */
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

/** The path that leads to a route, beginning with a slash. */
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
