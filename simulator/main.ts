/*
 * Starts the simulator with a sample user from command-line options, and stops it before the
 * process exits.
 */
import { parseArgs } from 'node:util';
import { startSimulator } from './server.ts';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '4010' },
    host: { type: 'string' },
    database: { type: 'string' },
  },
});

const simulator = await startSimulator({ ...values, port: Number(values.port), hasSampleUser: true });
console.log(`The simulator runs at ${simulator.url}`);

for (const signal of ['SIGINT', 'SIGTERM']) {
  // `once` leaves a repeated signal to Node's default, which ends the process even if `stop` is
  // still pending.
  process.once(signal, () => simulator.stop().then(() => process.exit()));
}
