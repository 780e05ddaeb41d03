import type { LinkingOptions, ParamListBase } from '@react-navigation/native';

/** Undefined on phones, which have no browser history. */
export const browserHistory: LinkingOptions<ParamListBase> | undefined = undefined;

interface BackButtonListeners {
  beforeRemove(event: { preventDefault(): void }): void;
}

export const backButtonListeners: BackButtonListeners | undefined = undefined;
