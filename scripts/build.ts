import { rm } from 'node:fs/promises';
import { expo } from './expo.ts';

const PLATFORMS = ['web', 'android', 'ios'];

await rm('dist', { recursive: true, force: true });
for (const platform of PLATFORMS) {
  await expo(['export', '--platform', platform, '--output-dir', `dist/${platform}`]).ended;
}
console.log(`Built ${PLATFORMS.map((platform) => `dist/${platform}`).join(', ')}`);
