import { rm } from 'node:fs/promises';
import { buildApp } from './expo.ts';

await rm('dist', { recursive: true, force: true });
for (const platform of ['web', 'android', 'ios'] as const) {
  const outputFolder = `dist/${platform}`;
  await buildApp({ platforms: [platform], outputFolder });
  console.log(`Built ${outputFolder}`);
}
