import type { TestProject } from 'vitest/node';
import { buildApp } from '../scripts/expo.ts';
import { serveFolder } from '../scripts/staticServer.ts';
import { startSimulator } from '../simulator/server.ts';

declare module 'vitest' {
  interface ProvidedContext {
    appUrl: string;
    simulatorUrl: string;
  }
}

/** Builds the browser app against a fresh simulator and serves both while the journeys run. */
export default async function setup(project: TestProject) {
  const simulator = await startSimulator({ port: 0, database: ':memory:', hasSamplePerson: true });
  const folder = '.cache/journeys';
  const env = { EXPO_PUBLIC_SIMULATOR_URL: simulator.url };
  await buildApp({ platform: 'web', outputFolder: folder, env });
  const app = await serveFolder(folder);
  project.provide('appUrl', app.url);
  project.provide('simulatorUrl', simulator.url);
  return async () => {
    await app.stop();
    await simulator.stop();
  };
}
