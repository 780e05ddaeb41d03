import { restart } from '.';

/**
 * Loads code that somebody waits for. Its host may have gone on to another release and have it no more: the app then starts anew, as
 * that release. What is only loaded ahead disturbs nobody.
 */
export const neededCode =
  <Code>(load: () => Promise<Code>) =>
  async (): Promise<Code> => {
    try {
      return await load();
    } catch (error) {
      restart.restartIfOutdated();
      throw error;
    }
  };
