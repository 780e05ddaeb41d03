import { globSync, readFileSync } from 'node:fs';
import { awaitBuild, SIMULATOR_PLACEHOLDER } from '../builds.ts';
import { createJavaScriptEngine } from './javaScriptEngine.ts';
import { installNativeModules } from './nativeModules.ts';
import type { Device } from './reactNativeModules.ts';
import { createViewTree } from './viewTree.ts';

async function load(platform: Device['system']): Promise<string> {
  const [file] = globSync(`${await awaitBuild('phones')}/_expo/static/js/${platform}/*.js`);
  if (!file) throw new Error(`There is no program for ${platform}`);
  return readFileSync(file, 'utf8');
}

/** Runs the app's bundle for a phone on fakes of the native code. */
export async function startPhone(device: Device, simulatorUrl: string) {
  const { system } = device;
  const program = (await load(system))
    .replaceAll(SIMULATOR_PLACEHOLDER, simulatorUrl)
    .replaceAll(SIMULATOR_PLACEHOLDER.replace('http', 'ws'), simulatorUrl.replace('http', 'ws'));
  const engine = createJavaScriptEngine();
  const views = createViewTree();
  const failures: string[] = [];
  const native = installNativeModules(engine.globals, views, device, ({ message }) => {
    // Ignore this error: React Navigation looks for an optional older library, and works without it.
    if (!message.includes('RNCMaskedView')) failures.push(message);
  });
  engine.run(program, `${system}.js`);
  // Check for errors here, because a module that fails to load only reports its error and doesn't throw it.
  if (failures.length > 0) throw new Error(failures.join('\n'));
  native.start();
  return {
    ...views,
    countWakes: engine.countWakeUps,
    /** Errors that would have crashed the app or been shown to the developer. */
    failures,
    /** Id by which crash reports find the program's source map. */
    programName: engine.globals._sentryDebugIdIdentifier,
    /**
     * Reopens the app's screens, optionally by a tap on a push message. Android can close them while the app keeps
     * running.
     */
    reopen: native.reopen,
    stop() {
      engine.stop();
      native.stop();
    },
  };
}
