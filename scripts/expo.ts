import { spawn } from 'node:child_process';

/** What keeps the bundler quiet, alone and without a network. */
const QUIET = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', BROWSER: 'none' };

function run(args: string[], env: Record<string, string>, folder?: string) {
  const command = new URL('../node_modules/expo/bin/cli', import.meta.url).pathname;
  return spawn(process.execPath, [command, ...args], {
    cwd: folder,
    env: { ...process.env, ...QUIET, ...env },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
}

/** Starts the bundler that serves the app while somebody works on it. */
export function startBundler(port: number, env: Record<string, string>) {
  const bundler = run(['start', '--port', String(port)], env);
  bundler.stdout.pipe(process.stdout);
  bundler.stderr.pipe(process.stderr);
  return bundler;
}

interface Build {
  platform: 'web' | 'android' | 'ios';
  outputFolder: string;
  /** The folder of another app than this one. */
  folder?: string;
  env?: Record<string, string>;
  /** Leaves the program as it was written: longer, and for phones a text in place of what their engine reads fastest. */
  isReadable?: boolean;
}

/** Builds an app. The bundler lists every file, which only tells something when the build fails. */
export function buildApp({ platform, outputFolder, folder, env = {}, isReadable }: Build): Promise<void> {
  const args = ['export', '--platform', platform, '--output-dir', outputFolder];
  if (isReadable) args.push('--no-bytecode', '--no-minify');
  const bundler = run(args, { CI: '1', ...env }, folder);
  const output: Buffer[] = [];
  bundler.stdout.on('data', (chunk) => output.push(chunk));
  bundler.stderr.on('data', (chunk) => output.push(chunk));
  return new Promise((resolve, reject) => {
    bundler.on('error', reject);
    bundler.on('close', (code) => {
      if (code === 0) return resolve();
      reject(new Error(`The build for ${platform} failed:\n${Buffer.concat(output)}`));
    });
  });
}
