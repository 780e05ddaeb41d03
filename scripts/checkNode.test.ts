import { spawnSync } from 'node:child_process';
import { expect, test } from 'vitest';

test.each([
  ['18.20.8', 1],
  ['20.9.0', 1],
  ['20.19.0', 0],
  ['22.11.0', 1],
  ['22.12.0', 0],
  ['24.0.0', 0],
])('npm with Node.js %s exits with code %i', (version, end) => {
  const env = { ...process.env, npm_config_user_agent: `npm/10.9.0 node/v${version} darwin arm64` };
  const { status, stderr } = spawnSync(process.execPath, ['scripts/checkNode.cjs'], {
    env,
    encoding: 'utf8',
  });
  expect({ status, helps: stderr.includes('Use Node.js 22.18') }).toEqual({ status: end, helps: end === 1 });
});
