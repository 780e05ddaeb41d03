import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { networkInterfaces } from 'node:os';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { addSampleUser } from './content/sampleUser.ts';
import { socketEndpoints } from './endpoints.ts';
import { type HttpResponse, readHttpRequest } from './frame/http.ts';
import { addEarlierComments } from './graphql/commentRecords.ts';
import { isForDevelopers, respond } from './respond.ts';
import { Simulation, type SimulationOptions } from './simulation.ts';

interface SimulatorOptions extends Omit<SimulationOptions, 'furnish'> {
  /** Port to listen on. 0 uses any free port. */
  port: number;
  /** Address to listen on. "0.0.0.0" accepts phones on the same network. */
  host?: string;
  /** Whether there is a sample user with appliances and past cooks. Otherwise there are no users. */
  hasSampleUser?: boolean;
}

export interface Simulator {
  url: string;
  /** Controls the simulator from tests in the same process. Other programs use `/control`. */
  control: Simulation;
  stop(): Promise<void>;
}

function addInitialData(simulation: Simulation) {
  addSampleUser(simulation);
  addEarlierComments(simulation);
}

export async function startSimulator({
  port,
  host = '127.0.0.1',
  hasSampleUser = false,
  ...options
}: SimulatorOptions): Promise<Simulator> {
  const simulation = new Simulation({
    ...options,
    addInitialData: hasSampleUser ? addInitialData : undefined,
  });
  const { phones } = simulation;
  const webSockets = new WebSocketServer({ noServer: true });
  const connections = new Set<Duplex>();
  phones.on('network', () => {
    if (phones.isOffline) for (const connection of connections) connection.destroy();
  });
  const server = createServer((request, response) => {
    serve(request, response, simulation).catch((error) => {
      console.error(error);
      response.destroy();
    });
  });
  server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    const place = socketEndpoints[request.url?.split('?')[0] ?? ''];
    // Handle errors of the connection. Without a listener, an error would end the whole process.
    socket.on('error', () => socket.destroy());
    if (!place) return socket.end('HTTP/1.1 404 Not Found\r\n\r\n');
    if (!place.isForDevelopers) {
      if (phones.isOffline) return socket.destroy();
      connections.add(socket);
      socket.on('close', () => connections.delete(socket));
    }
    if (place.admits?.(simulation, request) === false) return socket.end('HTTP/1.1 403 Forbidden\r\n\r\n');
    const connection = place.isForDevelopers ? socket : simulation.networkDelay.delayMessages(socket);
    webSockets.handleUpgrade(request, connection, head, (connected) => {
      connected.on('error', (error) => console.error(error.message));
      place.connect(connected, simulation, request);
    });
  });

  try {
    await simulation.broker.open();
    server.listen(port, host);
    await once(server, 'listening');
  } catch (error) {
    await simulation.broker.close();
    simulation.store.close();
    throw error;
  }
  const { port: ownPort } = server.address() as AddressInfo;
  simulation.url = `http://${host === '0.0.0.0' ? findNetworkAddress() : 'localhost'}:${ownPort}`;
  // Let the time pass automatically, unless a test has its own clock and advances the time itself.
  if (!options.now) simulation.kitchen.start();
  return {
    url: simulation.url,
    control: simulation,
    async stop() {
      simulation.kitchen.stop();
      for (const socket of webSockets.clients) socket.terminate();
      server.close();
      server.closeAllConnections();
      await once(server, 'close');
      await simulation.broker.close();
      simulation.store.close();
    },
  };
}

/**
 * Address of this machine on the network. Phones need it for links and pictures, because "localhost" would be the phone
 * itself.
 */
function findNetworkAddress(): string {
  const addresses = Object.values(networkInterfaces()).flatMap((entries) => entries ?? []);
  return addresses.find(({ family, internal }) => family === 'IPv4' && !internal)?.address ?? 'localhost';
}

async function serve(request: IncomingMessage, response: ServerResponse, simulation: Simulation) {
  const parsedRequest = await readHttpRequest(request);
  if (!isForDevelopers(parsedRequest)) {
    if (simulation.phones.isOffline) return request.socket.destroy();
    allowBrowsers(request, response);
  }
  if (parsedRequest.method === 'OPTIONS') return response.writeHead(204).end();
  const answer = await respond(parsedRequest, simulation);
  if (answer === 'hang') return;
  if (answer === 'drop') return request.socket.destroy();
  response.writeHead(answer.status, answer.headers);
  if (answer.pieces) await sendPieces(response, answer.pieces, answer.breakAfter);
  else response.end(answer.body);
}

async function sendPieces(
  response: ServerResponse,
  pieces: NonNullable<HttpResponse['pieces']>,
  breakAfter = Infinity,
) {
  let count = 0;
  for await (const piece of pieces) {
    // Stop here if a test wants the answer to break off, or if the client has disconnected.
    if (count === breakAfter || response.destroyed) return response.destroy();
    response.write(piece);
    count += 1;
  }
  response.end();
}

/** Allows requests from the app in a browser, which has another origin and reads the Date header. */
function allowBrowsers(request: IncomingMessage, response: ServerResponse) {
  response.setHeader('Access-Control-Allow-Origin', '*');
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, PATCH, DELETE');
  response.setHeader(
    'Access-Control-Allow-Headers',
    request.headers['access-control-request-headers'] ?? '*',
  );
  response.setHeader('Access-Control-Expose-Headers', '*');
}
