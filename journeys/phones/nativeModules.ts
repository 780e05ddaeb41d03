import { createFake, doNothing, type Members } from './createFake.ts';
import { createExpoModules, SharedObject } from './expoModules.ts';
import { createReactNativeModules, type Device, type Emit, type ReportError } from './reactNativeModules.ts';
import type { ViewTree } from './viewTree.ts';

/** Returns a scheduler that splits React's work into several tasks, as on phones. */
function createScheduler(later: typeof setImmediate) {
  interface Task {
    work?: (hasTimedOut: boolean) => unknown;
  }
  const run = (task: Task) => {
    const { work } = task;
    task.work = undefined;
    const rest = work?.(false);
    if (typeof rest !== 'function') return;
    task.work = rest as Task['work'];
    later(() => run(task));
  };
  return {
    unstable_ImmediatePriority: 1,
    unstable_UserBlockingPriority: 2,
    unstable_NormalPriority: 3,
    unstable_LowPriority: 4,
    unstable_IdlePriority: 5,
    unstable_getCurrentPriorityLevel: () => 3,
    unstable_shouldYield: () => false,
    unstable_requestPaint: doNothing,
    unstable_now: () => performance.now(),
    unstable_scheduleCallback(_priority: number, work: Task['work']) {
      const task = { work };
      later(() => run(task));
      return task;
    },
    unstable_cancelCallback(task: Task) {
      task.work = undefined;
    },
  };
}

/** Installs the globals through which the app calls a phone's native code. */
export function installNativeModules(
  globals: Members,
  views: ViewTree,
  device: Device,
  report: ReportError,
): { start(): void; reopen(message?: object): void; stop(): void } {
  const callables = new Map<string, () => Record<string, (...values: unknown[]) => void>>();
  const emit: Emit = (event, value) => callables.get('RCTDeviceEventEmitter')?.().emit?.(event, value);
  const { getModule, startedBy, stop } = createReactNativeModules(globals, emit, views, device, report);
  const expoModules = createExpoModules();
  // Fake of the native value behind an animation. It never changes, so animated views keep their initial state.
  const createAnimatedValue = () => ({
    getDirty: () => false,
    getBlocking: () => false,
    setBlocking: doNothing,
  });
  Object.assign(globals, {
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, get: never) => callables.set(name, get),
    __turboModuleProxy: getModule,
    nativeModuleProxy: new Proxy({}, { get: (_, name) => getModule(String(name)) }),
    nativeFabricUIManager: views.manager,
    __nativeComponentRegistry__hasComponent: () => true,
    nativeRuntimeScheduler: createScheduler(globals.setImmediate as typeof setImmediate),
    __workletsModuleProxy: createFake({}, (name) =>
      name.startsWith('create') ? createAnimatedValue : doNothing,
    ),
    __reanimatedModuleProxy: createFake({}, () => () => 1),
    expo: {
      EventEmitter: SharedObject,
      NativeModule: SharedObject,
      SharedObject,
      SharedRef: SharedObject,
      modules: expoModules.all,
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    },
  });
  let rootTag = 1;
  const start = () => {
    if (!expoModules.isListeningForReminders()) report({ message: 'A reminder that is due now is lost' });
    callables.get('AppRegistry')?.().runApplication?.('main', { rootTag, initialProps: {} });
  };
  return {
    start,
    reopen(message) {
      emit('appStateDidChange', { app_state: 'background' });
      (globals.RN$stopSurface as (tag: number) => void)(rootTag);
      if (message) startedBy.push(message);
      rootTag += 10;
      start();
      emit('appStateDidChange', { app_state: 'active' });
    },
    stop,
  };
}
