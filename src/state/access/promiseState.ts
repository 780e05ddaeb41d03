import type { ActionCreatorWithPayload, ActionReducerMapBuilder, UnknownAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

/** State of one kind of request in a slice. Undefined until the first request. */
export interface PromiseState<Data = unknown, Failure = PromiseError> {
  loading: boolean;
  data: Data | null;
  error: Failure | null | undefined;
}

export type RequestPhase = 'loading' | 'success' | 'failed' | 'reset';

function phaseMembers(phase: RequestPhase, payload: unknown): PromiseState {
  switch (phase) {
    case 'loading':
      return { loading: true, data: null, error: null };
    case 'success':
      return { loading: false, data: payload || {}, error: null };
    case 'failed':
      return { loading: false, data: null, error: payload as PromiseError | undefined };
    case 'reset':
      return { loading: false, data: null, error: null };
  }
}

/**
 * Returns the slice's state after a phase of a request. `name` is the field that contains the request's state. Fields
 * that the phase doesn't set are kept.
 */
export function promiseReducer<State extends object>(
  state: State,
  action: UnknownAction,
  name: string,
  phase: RequestPhase,
): State {
  const previous = (state as Record<string, object | undefined>)[name];
  return { ...state, [name]: { ...previous, ...phaseMembers(phase, action.payload) } };
}

type AnyCreator = Pick<ActionCreatorWithPayload<unknown>, 'type' | 'match'>;

/**
 * Adds a reducer case for each phase of a request. The cases update the request's state in the field `name`. `mark`
 * returns further fields for it from the action.
 */
export function addRequestCases<State extends object>(
  builder: ActionReducerMapBuilder<State>,
  name: keyof State & string,
  creators: Partial<Record<RequestPhase, AnyCreator>>,
  mark?: (action: UnknownAction) => object,
): void {
  for (const [phase, creator] of Object.entries(creators) as [RequestPhase, AnyCreator][]) {
    builder.addCase(creator.type, (state, action) => {
      const next = promiseReducer(state as State, action, name, phase);
      return mark ? { ...next, [name]: { ...next[name], ...mark(action) } } : next;
    });
  }
}
