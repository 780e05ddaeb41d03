import { spawn } from 'node:child_process';

/** What keeps the bundler quiet, alone and without a network. */
const QUIET = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', BROWSER: 'none' };

/** Runs the Expo command line in `folder`; settles when it ends, and fails when it fails. */
export function expo(args: string[], options: { folder?: string; env?: Record<string, string> } = {}) {
  const command = new URL('../node_modules/expo/bin/cli', import.meta.url).pathname;
  const child = spawn(process.execPath, [command, ...args], {
    cwd: options.folder,
    env: { ...process.env, ...QUIET, ...options.env },
    stdio: ['ignore', 'inherit', 'inherit'],
  });
  const ended = new Promise<void>((resolve, reject) => {
    child.on('error', reject);
    child.on('exit', (code) => {
      if (code === 0) resolve();
      else reject(new Error(`expo ${args.join(' ')} ended with ${code}`));
    });
  });
  return { child, ended };
}
