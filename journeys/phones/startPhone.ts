import { globSync, readFileSync } from 'node:fs';
import { findProgram, SIMULATOR } from '../programs.ts';
import { createEngine } from './engine.ts';
import { installNativeSide } from './nativeSide.ts';
import type { Device } from './reactNativeModules.ts';
import { createViewTree } from './viewTree.ts';

async function load(platform: Device['system']): Promise<string> {
  const [file] = globSync(`${await findProgram('phones')}/_expo/static/js/${platform}/*.js`);
  if (!file) throw new Error(`There is no program for ${platform}`);
  return readFileSync(file, 'utf8');
}

/** Runs the app as it comes onto a phone, with all that it loads there, in front of stand-ins for the native code. */
export async function startPhone(device: Device, simulatorUrl: string) {
  const { system } = device;
  const program = (await load(system))
    .replaceAll(SIMULATOR, simulatorUrl)
    .replaceAll(SIMULATOR.replace('http', 'ws'), simulatorUrl.replace('http', 'ws'));
  const engine = createEngine();
  const views = createViewTree();
  const failures: string[] = [];
  const native = installNativeSide(engine.globals, views, device, ({ message }) => {
    // The router asks for an older library that it can do without.
    if (!message.includes('RNCMaskedView')) failures.push(message);
  });
  engine.run(program, `${system}.js`);
  // A module that doesn't load is only reported.
  if (failures.length > 0) throw new Error(failures.join('\n'));
  native.start();
  return {
    ...views,
    countWakes: engine.countWakes,
    /** What the app would have crashed of, or told the developer. */
    failures,
    /** By what a crash report finds the source map of the program. */
    programName: engine.globals._sentryDebugIdIdentifier,
    /** Android closes the screens of an app that runs on, and somebody opens them anew, maybe by a tap on a message. */
    reopen: native.reopen,
    stop() {
      engine.stop();
      native.stop();
    },
  };
}
