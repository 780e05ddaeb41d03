import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';

/**
 * Whether this machine can't compile the phones' code to Hermes bytecode. On Linux the Hermes compiler exists only for
 * Intel processors. Phones can also run plain JavaScript.
 */
const HAS_NO_COMPILER = process.platform === 'linux' && process.arch !== 'x64';

/** Keeps the bundler from using the network, sending statistics or opening a browser. */
const QUIET = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', BROWSER: 'none' };

function run(args: string[], env: Record<string, string>, folder?: string) {
  const command = fileURLToPath(new URL('../node_modules/expo/bin/cli', import.meta.url));
  return spawn(process.execPath, [command, ...args], {
    cwd: folder,
    env: { ...process.env, ...QUIET, ...env },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
}

/** Starts the bundler that serves the app during development. */
export function startBundler(port: number, env: Record<string, string>) {
  const bundler = run(['start', '--localhost', '--port', String(port)], env);
  bundler.stdout.pipe(process.stdout);
  bundler.stderr.pipe(process.stderr);
  return bundler;
}

interface Build {
  /** Platforms to build for. The files for all of them are written into the same folder. */
  platforms: readonly ('web' | 'android' | 'ios')[];
  outputFolder: string;
  /** Folder of the app to build. By default this app is built. */
  folder?: string;
  env?: Record<string, string>;
  /** Skips minification and Hermes bytecode. */
  isReadable?: boolean;
  /**
   * For programs that only tests run. Transforms modules with the bundler's native worker, which halves the work. Uses
   * few processes, because other tests run at the same time.
   */
  isQuick?: boolean;
}

/** Builds an app. The bundler's output is only shown if the build fails. */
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
