import { buildApp } from '../scripts/expo.ts';

/** One build of the browser app serves all journeys. Whoever serves it puts the real address in. */
export const build = { folder: '.cache/journeys', simulatorUrl: 'http://simulator.invalid' };

export default () =>
  buildApp({
    platform: 'web',
    outputFolder: build.folder,
    env: { EXPO_PUBLIC_SIMULATOR_URL: build.simulatorUrl },
  });
