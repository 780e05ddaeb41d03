import { once } from 'node:events';
import { createServer } from 'node:net';
import { startSimulator } from '../simulator/server.ts';
import { startBundler } from './expo.ts';

const SIMULATOR_PORT = 4010;
const APP_PORT = 8081;

const isFree = (port: number) =>
  new Promise<boolean>((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(false));
    probe.listen(port, () => probe.close(() => resolve(true)));
  });

/**
 * The next pair of free ports. The simulator takes its own at once and the bundler only seconds later: a second start meanwhile
 * finds the simulator's taken, and leaves both alone.
 */
async function takePorts(offset = 0) {
  const port = APP_PORT + offset;
  if (await isFree(port)) {
    try {
      const simulator = await startSimulator({ port: SIMULATOR_PORT + offset, hasSamplePerson: true });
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
console.log(`
  Open ${simulator.url}/kitchen

  The app alone is at ${simulator.control.appUrl}, and what the cloud can do at ${simulator.url}.
`);

const stop = () => bundler.kill();
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
const [code] = await once(bundler, 'exit');
await simulator.stop();
process.exit(code ?? 1);
