import type { IncomingMessage } from 'node:http';
import type { WebSocket } from 'ws';
import { answerIdentityPool, identityPoolFailure } from './broker/identityPool.ts';
import { answerWebsite } from './content/website.ts';
import { answerControl } from './control/control.ts';
import { answerKitchen } from './control/kitchenTable.ts';
import { showTable } from './control/tables.ts';
import { type Answer, type Call, json, type Refusal, redirect } from './frame/http.ts';
import { answerMedia } from './frame/media.ts';
import { answerRest, type Route } from './frame/rest.ts';
import { connectRealtime } from './graphql/realtime.ts';
import { answerGraphql, graphqlFailure, nameOperation } from './graphql/service.ts';
import { answerAction, answerMail } from './identity/pages.ts';
import { answerSecureToken } from './identity/sessions.ts';
import { answerToolkit, identityFailure } from './identity/toolkit.ts';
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

/** One address of the cloud: all below `path` is its own. */
export interface Place {
  path: string;
  /** `path` is the part below the place's own. */
  answer(call: Call, path: string, simulation: Simulation): Answer | Promise<Answer>;
  /** How it says no, where that isn't the services' common form. */
  failure?(refusal: Refusal): Answer;
  /** What switches know a request by besides its address: "/graphql/GetHomeFeed". */
  nameCall?(call: Call): string | undefined;
  /** Its bodies hold passwords and are not kept. */
  hasSecrets?: boolean;
  /** For people and tests: switches don't reach it, and other sites' pages may not ask it. */
  isBackstage?: boolean;
}

/** The maker's REST services, and others in their form, by the key in their address. */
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

export const places: Place[] = [
  ...Object.entries(services).map(([key, routes]) => ({
    path: `/${key}`,
    answer: (call: Call, path: string, simulation: Simulation) => answerRest(routes, path, call, simulation),
  })),
  // Crash reports: "http://public@localhost:4010/1" as the app's DSN sends them here.
  { path: '/api/1/envelope', answer: () => json({}) },
  { path: '/graphql', answer: answerGraphql, failure: graphqlFailure, nameCall: nameOperation },
  { path: '/photo-storage', answer: answerPhotoStorage },
  { path: '/media/profiles', answer: answerPhoto('profiles') },
  { path: '/media/comments', answer: answerPhoto('comments') },
  { path: '/media', answer: answerMedia },
  {
    path: '/identitytoolkit.googleapis.com',
    answer: answerToolkit,
    failure: identityFailure,
    hasSecrets: true,
  },
  {
    path: '/securetoken.googleapis.com',
    answer: answerSecureToken,
    failure: identityFailure,
    hasSecrets: true,
  },
  {
    path: '/cognito-identity.amazonaws.com',
    answer: answerIdentityPool,
    failure: identityPoolFailure,
    hasSecrets: true,
  },
  { path: '/runtimes', answer: answerAssistant },
  { path: '/pages', answer: answerWebsite('/pages') },
  { path: '/products', answer: answerWebsite('/products') },
  { path: '/grocer', answer: answerGrocer },
  { path: '/__/auth/action', answer: answerAction, isBackstage: true },
  { path: '/mail', answer: answerMail, isBackstage: true },
  { path: '/control', answer: answerControl, isBackstage: true },
  { path: '/kitchen', answer: answerKitchen, isBackstage: true },
  { path: '/', answer: answerHome, isBackstage: true },
];

interface SocketPlace {
  connect(socket: WebSocket, simulation: Simulation, request: IncomingMessage): void;
  /** A client that isn't admitted never gets a socket. */
  admits?(simulation: Simulation, request: IncomingMessage): boolean;
  /** It is no way to the cloud, and never slow. */
  isBackstage?: boolean;
}

/** Where web sockets connect. */
export const sockets: Record<string, SocketPlace> = {
  '/phone': { connect: (socket, simulation) => simulation.phones.connect(socket), isBackstage: true },
  '/graphql/realtime': { connect: connectRealtime },
  '/mqtt': {
    connect: (socket, simulation, request) => simulation.broker.connect(socket, request),
    admits: (simulation, request) => simulation.broker.admits(request),
  },
};

/** The page from which a person works the switches. Where links lead into the app, it is the maker's web site. */
async function answerHome({ url }: Call, path: string, simulation: Simulation): Promise<Answer> {
  if (path !== '/') return followShortLink(simulation, url.host, path.slice(1));
  const { appUrl } = simulation;
  if (appUrl && url.searchParams.has('url')) return redirect(`${appUrl}/${url.search}`);
  return showTable('home');
}
