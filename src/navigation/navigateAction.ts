import { CommonActions } from '@react-navigation/native';

export type RouteParams = Record<string, unknown>;

/**
 * Returns to the route of that name where there is one, and opens a new one only where there is none. The same holds
 * at every level of a nested target `{ screen, params }`. The library's own `navigate` opens a second one.
 */
export function navigateAction(name: string, params?: RouteParams) {
  return CommonActions.navigate(name, returning(params), { pop: true });
}

function returning(params?: RouteParams): RouteParams | undefined {
  if (typeof params?.screen !== 'string') return params;
  return { ...params, pop: true, params: returning(params.params as RouteParams | undefined) };
}
