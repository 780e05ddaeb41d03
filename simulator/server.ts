import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { networkInterfaces } from 'node:os';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { addSamplePerson } from './content/samplePerson.ts';
import { type Answer, readCall } from './frame/http.ts';
import { addEarlierComments } from './graphql/commentRecords.ts';
import { sockets } from './places.ts';
import { isBackstage, respond } from './respond.ts';
import { Simulation, type SimulationOptions } from './simulation.ts';

interface SimulatorOptions extends Omit<SimulationOptions, 'furnish'> {
  /** 0 takes any free port. */
  port: number;
  /** Phones on the same network reach it with "0.0.0.0". */
  host?: string;
  /** Somebody with appliances and a past, to try the app with; nobody is there otherwise. */
  hasSamplePerson?: boolean;
}

export interface Simulator {
  url: string;
  /** For tests in the same process; others use `/control`. */
  control: Simulation;
  stop(): Promise<void>;
}

function furnish(simulation: Simulation) {
  addSamplePerson(simulation);
  addEarlierComments(simulation);
}

export async function startSimulator({
  port,
  host = '127.0.0.1',
  hasSamplePerson = false,
  ...options
}: SimulatorOptions): Promise<Simulator> {
  const simulation = new Simulation({ ...options, furnish: hasSamplePerson ? furnish : undefined });
  const { phones } = simulation;
  const webSockets = new WebSocketServer({ noServer: true });
  const lines = new Set<Duplex>();
  phones.on('network', () => {
    if (phones.isOffline) for (const line of lines) line.destroy();
  });
  const server = createServer((request, response) => {
    serve(request, response, simulation).catch((error) => {
      console.error(error);
      response.destroy();
    });
  });
  server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    const place = sockets[request.url?.split('?')[0] ?? ''];
    // An unheard error of one connection would end the whole simulator.
    socket.on('error', () => socket.destroy());
    if (!place) return socket.end('HTTP/1.1 404 Not Found\r\n\r\n');
    if (!place.isBackstage) {
      if (phones.isOffline) return socket.destroy();
      lines.add(socket);
      socket.on('close', () => lines.delete(socket));
    }
    if (place.admits?.(simulation, request) === false) return socket.end('HTTP/1.1 403 Forbidden\r\n\r\n');
    const way = place.isBackstage ? socket : simulation.line.slow(socket);
    webSockets.handleUpgrade(request, way, head, (connected) => {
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
  // A test that brings a clock also says when time passes.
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

/** Links and pictures must lead phones to this machine and not to themselves. */
function findNetworkAddress(): string {
  const addresses = Object.values(networkInterfaces()).flatMap((entries) => entries ?? []);
  return addresses.find(({ family, internal }) => family === 'IPv4' && !internal)?.address ?? 'localhost';
}

async function serve(request: IncomingMessage, response: ServerResponse, simulation: Simulation) {
  const call = await readCall(request);
  if (!isBackstage(call)) {
    if (simulation.phones.isOffline) return request.socket.destroy();
    allowBrowsers(request, response);
  }
  if (call.method === 'OPTIONS') return response.writeHead(204).end();
  const answer = await respond(call, simulation);
  if (answer === 'hang') return;
  if (answer === 'drop') return request.socket.destroy();
  response.writeHead(answer.status, answer.headers);
  if (answer.pieces) await sendPieces(response, answer.pieces, answer.breakAfter);
  else response.end(answer.body);
}

async function sendPieces(
  response: ServerResponse,
  pieces: NonNullable<Answer['pieces']>,
  breakAfter = Infinity,
) {
  let count = 0;
  for await (const piece of pieces) {
    // The client that asked may have left.
    if (count === breakAfter || response.destroyed) return response.destroy();
    response.write(piece);
    count += 1;
  }
  response.end();
}

/** The app in the browser is served from another address than the cloud, and reads the Date header. */
function allowBrowsers(request: IncomingMessage, response: ServerResponse) {
  response.setHeader('Access-Control-Allow-Origin', '*');
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, PATCH, DELETE');
  response.setHeader(
    'Access-Control-Allow-Headers',
    request.headers['access-control-request-headers'] ?? '*',
  );
  response.setHeader('Access-Control-Expose-Headers', '*');
}
