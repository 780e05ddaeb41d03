import { parseArgs } from 'node:util';
import { startSimulator } from './server.ts';

const { SIMULATOR_PORT = '4010', SIMULATOR_HOST, SIMULATOR_DATABASE } = process.env;
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: SIMULATOR_PORT },
    host: { type: 'string', default: SIMULATOR_HOST },
    database: { type: 'string', default: SIMULATOR_DATABASE },
  },
});

const simulator = await startSimulator({ ...values, port: Number(values.port), hasSamplePerson: true });
console.log(`The cloud runs at ${simulator.url}`);

for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, () => simulator.stop().then(() => process.exit()));
}
