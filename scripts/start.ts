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

/** A Mac lets somebody listen everywhere while another listens at 127.0.0.1, and browsers may find either. */
const isFree = async (port: number) => (await canListen(port)) && (await canListen(port, '127.0.0.1'));

/**
 * The next pair of free ports. The simulator takes its own at once and the bundler only seconds later: a second start meanwhile
 * finds the simulator's taken, and leaves both alone.
 */
async function takePorts(offset = 0) {
  const port = APP_PORT + offset;
  const simulatorPort = SIMULATOR_PORT + offset;
  if ((await isFree(port)) && (await isFree(simulatorPort))) {
    try {
      const simulator = await startSimulator({ port: simulatorPort, hasSamplePerson: true });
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

// The bundler names the app's own address. Below that, people find the one to open.
const { promise: lastWords, resolve: hearLastWords } = Promise.withResolvers<void>();
bundler.stdout.on('data', (text: Buffer) => {
  if (text.includes('Logs for your project')) hearLastWords();
});
setTimeout(hearLastWords, 30_000);
lastWords.then(() =>
  console.log(`
  Open ${simulator.url}/kitchen

  The app alone is at ${simulator.control.appUrl}, and what the cloud can do at ${simulator.url}.
`),
);

const stop = () => bundler.kill();
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
const [code] = await once(bundler, 'exit');
await simulator.stop();
process.exit(code ?? 1);
