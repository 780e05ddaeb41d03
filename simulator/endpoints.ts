import type { IncomingMessage } from 'node:http';
import type { WebSocket } from 'ws';
import { answerIdentityPool, formatIdentityPoolError } from './broker/identityPool.ts';
import { answerWebsite } from './content/website.ts';
import { answerControl } from './control/control.ts';
import { renderControlPage } from './control/controlPages.ts';
import { answerKitchen } from './control/kitchenOperations.ts';
import { type HttpError, type HttpRequest, type HttpResponse, json, redirect } from './frame/http.ts';
import { answerMedia } from './frame/media.ts';
import { answerRest, type Route } from './frame/rest.ts';
import { connectRealtime } from './graphql/realtime.ts';
import { answerGraphql, formatGraphqlError, getOperationName } from './graphql/service.ts';
import { answerMail, answerMailAction } from './identity/pages.ts';
import { answerSecureToken } from './identity/sessions.ts';
import { answerToolkit, formatIdentityError } from './identity/toolkit.ts';
import { analytics, location } from './services/analytics.ts';
import { app, followShortLink } from './services/app.ts';
import { answerPhoto, answerPhotoStorage, assets } from './services/assets.ts';
import { answerAssistant } from './services/assistant.ts';
import { auth } from './services/auth.ts';
import { answerGrocer } from './services/baskets.ts';
import { calculator } from './services/calculator.ts';
import { deviceFiles } from './services/deviceFiles.ts';
import { devices, probes } from './services/devices.ts';
import { help } from './services/help.ts';
import { recipeSearch } from './services/recipeSearch.ts';
import { recipes } from './services/recipes.ts';
import { recipesScreen } from './services/recipesScreen.ts';
import { sessionGraph } from './services/sessionGraph.ts';
import { userActivity } from './services/userActivity.ts';
import { users } from './services/users.ts';
import type { Simulation } from './simulation.ts';

/** An address of the cloud, with everything below its path. */
export interface Endpoint {
  path: string;
  /** Answers a request. `path` is the part below the endpoint's own path. */
  answer(request: HttpRequest, path: string, simulation: Simulation): HttpResponse | Promise<HttpResponse>;
  /** Format of the endpoint's errors, if it isn't the common one. */
  formatError?(error: HttpError): HttpResponse;
  /** Adds a name to the request's path for switches and lists of requests, as in "/graphql/GetHomeFeed". */
  getOperationName?(request: HttpRequest): string | undefined;
  /** Whether request bodies contain passwords. They aren't recorded then. */
  hasSecrets?: boolean;
  /**
   * Whether the endpoint is only for developers and tests. Switches don't affect it, and pages of other origins can't
   * access it.
   */
  isForDevelopers?: boolean;
}

/** The maker's REST services, and others with the same format. The key is the first part of the path. */
const services: Record<string, Route[]> = {
  auth,
  users: [...users, ...userActivity],
  devices: [...devices, ...probes, ...deviceFiles, ...sessionGraph],
  recipes: [...recipeSearch, ...recipes, ...recipesScreen],
  calculator,
  help,
  assets,
  app,
  analytics,
  location,
};

export const endpoints: Endpoint[] = [
  ...Object.entries(services).map(([key, routes]) => ({
    path: `/${key}`,
    answer: (request: HttpRequest, path: string, simulation: Simulation) =>
      answerRest(routes, path, request, simulation),
  })),
  // Receives crash reports if the app's DSN is "http://public@localhost:4010/1".
  { path: '/api/1/envelope', answer: () => json({}) },
  { path: '/graphql', answer: answerGraphql, formatError: formatGraphqlError, getOperationName },
  { path: '/photo-storage', answer: answerPhotoStorage },
  { path: '/media/profiles', answer: answerPhoto('profiles') },
  { path: '/media/comments', answer: answerPhoto('comments') },
  { path: '/media', answer: answerMedia },
  {
    path: '/identitytoolkit.googleapis.com',
    answer: answerToolkit,
    formatError: formatIdentityError,
    hasSecrets: true,
  },
  {
    path: '/securetoken.googleapis.com',
    answer: answerSecureToken,
    formatError: formatIdentityError,
    hasSecrets: true,
  },
  {
    path: '/cognito-identity.amazonaws.com',
    answer: answerIdentityPool,
    formatError: formatIdentityPoolError,
    hasSecrets: true,
  },
  { path: '/runtimes', answer: answerAssistant },
  { path: '/pages', answer: answerWebsite('/pages') },
  { path: '/products', answer: answerWebsite('/products') },
  { path: '/grocer', answer: answerGrocer },
  { path: '/__/auth/action', answer: answerMailAction, isForDevelopers: true },
  { path: '/mail', answer: answerMail, isForDevelopers: true },
  { path: '/control', answer: answerControl, isForDevelopers: true },
  { path: '/kitchen', answer: answerKitchen, isForDevelopers: true },
  { path: '/', answer: answerHome, isForDevelopers: true },
];

interface SocketEndpoint {
  connect(socket: WebSocket, simulation: Simulation, request: IncomingMessage): void;
  /** Whether a client may connect. Otherwise its request for a web socket is refused. */
  admits?(simulation: Simulation, request: IncomingMessage): boolean;
  /**
   * Whether the web socket is only for developers and tests. It works even if the simulated network is slow or missing.
   */
  isForDevelopers?: boolean;
}

export const socketEndpoints: Record<string, SocketEndpoint> = {
  '/phone': { connect: (socket, simulation) => simulation.phones.connect(socket), isForDevelopers: true },
  '/graphql/realtime': { connect: connectRealtime },
  '/mqtt': {
    connect: (socket, simulation, request) => simulation.broker.connect(socket, request),
    admits: (simulation, request) => simulation.broker.admits(request),
  },
};

/**
 * Shows the control page. This address also stands for the maker's web site, so links into the app and short links are
 * redirected here.
 */
async function answerHome({ url }: HttpRequest, path: string, simulation: Simulation): Promise<HttpResponse> {
  if (path !== '/') return followShortLink(simulation, url.host, path.slice(1));
  const { appUrl } = simulation;
  if (appUrl && url.searchParams.has('url')) return redirect(`${appUrl}/${url.search}`);
  return renderControlPage('home');
}
