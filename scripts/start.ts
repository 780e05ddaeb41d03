import { once } from 'node:events';
import { createServer } from 'node:net';
import { startSimulator } from '../simulator/server.ts';
import { startBundler } from './expo.ts';

const SIMULATOR_PORT = 4010;
const APP_PORT = 8081;

const canListen = (port: number, host?: string) =>
  new Promise<boolean>((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(false));
    probe.listen(port, host, () => probe.close(() => resolve(true)));
  });

/**
 * Whether the port is free. On a Mac, one program can listen on all addresses while another uses the same port of
 * 127.0.0.1, and browsers may reach either. So this checks both.
 */
const isFree = async (port: number) => (await canListen(port)) && (await canListen(port, '127.0.0.1'));

/**
 * Finds the next pair of free ports, starts the simulator on one of them, and returns the other for the bundler. The
 * bundler opens its port only seconds later. If another start looks for ports before that, it finds the simulator's
 * port taken and skips both.
 */
async function takePorts(offset = 0) {
  const port = APP_PORT + offset;
  const simulatorPort = SIMULATOR_PORT + offset;
  if ((await isFree(port)) && (await isFree(simulatorPort))) {
    try {
      const simulator = await startSimulator({ port: simulatorPort, hasSampleUser: true });
      return { simulator, port };
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    }
  }
  return takePorts(offset + 1);
}

const { simulator, port } = await takePorts();
simulator.control.appUrl = `http://localhost:${port}`;
const bundler = startBundler(port, { EXPO_PUBLIC_SIMULATOR_URL: simulator.url });

// Print the address to open below the bundler's output, which names only the app's own address.
const { promise: bundlerReady, resolve: markBundlerReady } = Promise.withResolvers<void>();
bundler.stdout.on('data', (text: Buffer) => {
  if (text.includes('Logs for your project')) markBundlerReady();
});
setTimeout(markBundlerReady, 30_000);
bundlerReady.then(() =>
  console.log(`
  Open ${simulator.url}/kitchen

  App only: ${simulator.control.appUrl}
  Simulator control: ${simulator.url}
`),
);

const stop = () => bundler.kill();
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
const [code] = await once(bundler, 'exit');
await simulator.stop();
process.exit(code ?? 1);
