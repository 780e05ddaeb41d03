import type { LinkingOptions, ParamListBase } from '@react-navigation/native';

/** Phones have no browser history. */
export const browserHistory: LinkingOptions<ParamListBase> | undefined = undefined;

interface LeaveListeners {
  beforeRemove(event: { preventDefault(): void }): void;
}

export const leaveListeners: LeaveListeners | undefined = undefined;
