import { CommonActions } from '@react-navigation/native';

export type RouteParams = Record<string, unknown>;

/**
 * Returns an action that goes back to the existing route of this name, or opens a new one if there is none. The same
 * applies to each level of a nested target `{ screen, params }`. The library's own `navigate` would open a second
 * route.
 */
export function navigateAction(name: string, params?: RouteParams) {
  return CommonActions.navigate(name, withPop(params), { pop: true });
}

function withPop(params?: RouteParams): RouteParams | undefined {
  if (typeof params?.screen !== 'string') return params;
  return { ...params, pop: true, params: withPop(params.params as RouteParams | undefined) };
}
