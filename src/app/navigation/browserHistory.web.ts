import type { LinkingOptions, ParamListBase } from '@react-navigation/native';

/** The browser's back and forward buttons follow the screens. The page's address stays, as it would tell of params. */
export const browserHistory: LinkingOptions<ParamListBase> | undefined = {
  prefixes: [],
  getStateFromPath: () => undefined,
  getPathFromState: () => window.location.pathname,
};
