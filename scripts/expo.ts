import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';

/** The compiler for the phones' engine comes for Linux on Intel's processors alone. Elsewhere phones can read the text as it is. */
const HAS_NO_COMPILER = process.platform === 'linux' && process.arch !== 'x64';

/** What keeps the bundler quiet, alone and without a network. */
const QUIET = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', BROWSER: 'none' };

function run(args: string[], env: Record<string, string>, folder?: string) {
  const command = fileURLToPath(new URL('../node_modules/expo/bin/cli', import.meta.url));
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
  /** All of them go into the folder. */
  platforms: readonly ('web' | 'android' | 'ios')[];
  outputFolder: string;
  /** The folder of another app than this one. */
  folder?: string;
  env?: Record<string, string>;
  /** Leaves the program as it was written: longer, and for phones a text in place of what their engine reads fastest. */
  isReadable?: boolean;
  /** For programs that only tests run: half the work, and few workers, as other tests run meanwhile. */
  isQuick?: boolean;
}

/** Builds an app. The bundler lists every file, which only tells something when the build fails. */
export function buildApp({
  platforms,
  outputFolder,
  folder,
  env = {},
  isReadable,
  isQuick,
}: Build): Promise<void> {
  const args = ['export', '--output-dir', outputFolder];
  for (const platform of platforms) args.push('--platform', platform);
  if (isReadable) args.push('--no-minify');
  if (isReadable || HAS_NO_COMPILER) args.push('--no-bytecode');
  if (isQuick) args.push('--max-workers', '3');
  const bundler = run(args, { CI: '1', ...(isQuick && { NATIVE_TRANSFORMS: '1' }), ...env }, folder);
  const output: Buffer[] = [];
  bundler.stdout.on('data', (chunk) => output.push(chunk));
  bundler.stderr.on('data', (chunk) => output.push(chunk));
  return new Promise((resolve, reject) => {
    bundler.on('error', reject);
    bundler.on('close', (code) => {
      if (code === 0) return resolve();
      reject(new Error(`The build for ${platforms.join(' and ')} failed:\n${Buffer.concat(output)}`));
    });
  });
}
