/*
 * Connects React components to the store with the types of its slices. State comes through a
 * subscription to one slice, while actions come from the registry and are bound to the store's
 * dispatch.
 */
import { type ActionCreatorsMapObject, bindActionCreators } from '@reduxjs/toolkit';
import { useMemo } from 'react';
import { type TypedUseSelectorHook, useDispatch, useSelector } from 'react-redux';
import { type ActionCreators, actionCreatorRegistry, type RootState, type SliceKey } from '@/state/slices';
import type { AppDispatch, PromiseAction } from './promiseAction';

export const useAppDispatch = useDispatch.withTypes<AppDispatch>();
export const useAppSelector: TypedUseSelectorHook<RootState> = useSelector;

/**
 * An action made for a promise gives its dispatcher a promise of the inferred result. Any other
 * action is returned as it is.
 */
type Dispatched<Action> = Action extends PromiseAction<unknown, infer Result> ? Promise<Result> : Action;

type BoundActions<Creators> = {
  [Name in keyof Creators]: Creators[Name] extends (...args: infer Args) => infer Action
    ? (...args: Args) => Dispatched<Action>
    : never;
};

/**
 * Selects the whole slice, so the component renders again whenever any field of it changes.
 */
export function useSliceState<Key extends SliceKey>(key: Key): RootState[Key] {
  return useAppSelector((state) => state[key]);
}

/** The slice's action creators, bound to dispatch. The object is the same in every render. */
export function useSliceActions<Key extends SliceKey>(key: Key): BoundActions<ActionCreators<Key>> {
  const dispatch = useAppDispatch();
  // Without the memo, each render would create new functions, and effects or memoized children
  // that depend on them would run again.
  return useMemo(() => {
    const creators: ActionCreatorsMapObject = actionCreatorRegistry[key];
    return bindActionCreators(creators, dispatch) as BoundActions<ActionCreators<Key>>;
  }, [key, dispatch]);
}

export function useSlice<Key extends SliceKey>(key: Key) {
  return { sliceState: useSliceState(key), sliceActions: useSliceActions(key) };
}
