import { restart } from '.';

/**
 * Loads code that the user is waiting for. If the host no longer has it because of a new release, the app restarts with
 * that release. Code that is only loaded in advance must not cause a restart.
 */
export const loadOrRestart =
  <Code>(load: () => Promise<Code>) =>
  async (): Promise<Code> => {
    try {
      return await load();
    } catch (error) {
      restart.restartIfOutdated();
      throw error;
    }
  };
