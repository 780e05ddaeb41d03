import { once } from 'node:events';
import { createServer } from 'node:net';
import { startSimulator } from '../simulator/server.ts';
import { startBundler } from './expo.ts';

const SIMULATOR_PORT = 4010;
const APP_PORT = 8081;

/** The wished port where it is free, else any free one. */
function freePort(wished: number): Promise<number> {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(freePort(0)));
    probe.listen(wished, () => {
      const address = probe.address();
      probe.close(() => resolve(typeof address === 'object' && address ? address.port : wished));
    });
  });
}

const simulator = await startSimulator({ port: await freePort(SIMULATOR_PORT), hasSamplePerson: true });
const port = await freePort(APP_PORT);
const bundler = startBundler(port, { EXPO_PUBLIC_SIMULATOR_URL: simulator.url });
console.log(`\n  The app:       http://localhost:${port}\n  The simulator: ${simulator.url}\n`);

const stop = () => bundler.kill();
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
const [code] = await once(bundler, 'exit');
await simulator.stop();
process.exit(code ?? 1);
