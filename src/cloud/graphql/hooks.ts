import type {
  ApolloClient,
  ErrorLike,
  OperationVariables,
  TypedDocumentNode,
  WatchQueryFetchPolicy,
} from '@apollo/client';
import * as apollo from '@apollo/client/react';
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { useAskAgain } from '@/ui/shared/fetch/useAskAgain';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { graphqlClient } from './client';

/**
 * The library's hooks with the app's client, so that no provider around the application brings the library into the
 * first download. A provider still wins, for tests.
 */
export function useClient(): ApolloClient {
  return useContext(apollo.getApolloContext()).client ?? graphqlClient;
}

interface Handlers<Data> {
  /** Called with the answer to each request, also one from the cache; not when the cache changes afterwards. */
  onCompleted?: (data: Data) => void;
  onError?: (error: ErrorLike) => void;
}

/** How new an answer has to be. */
const policies = {
  /** What is stored will do: it doesn't change, or is followed by other means. */
  stored: 'cache-first',
  /** Nothing is asked: the view shows what others have asked for. */
  known: 'cache-only',
  /** What is stored is shown at once and asked for again. What comes later is heard by other means, as comments are. */
  opened: 'cache-and-network',
  /** What is stored is shown at once and asked for again, then and whenever somebody comes back after a while. */
  current: 'cache-and-network',
  /** The same, but what is stored is asked for again only once people see the page, which the question would hold up. */
  currentLater: 'cache-first',
  /** What is stored doesn't count. */
  new: 'network-only',
} as const satisfies Record<string, WatchQueryFetchPolicy>;

type Freshness = keyof typeof policies;

const followed: readonly Freshness[] = ['current', 'currentLater'];

/** Options may be left out where no variable is required. */
type Optional<Options, Variables> =
  Record<never, never> extends Variables ? [options?: Options] : [options: Options];

type QueryResult<Data, Variables extends OperationVariables> = apollo.useQuery.Result<
  Data,
  Variables,
  'empty' | 'complete' | 'streaming'
>;
type QueryOptions<Data, Variables extends OperationVariables> = Omit<
  apollo.useQuery.Options<Data, Variables>,
  'fetchPolicy'
> &
  Handlers<Data> & {
    freshness: Freshness;
    /** What is asked instead the next times. A list with pages asks for as many as it shows, or its reader would lose the place. */
    again?: (shown: Data) => Partial<Variables>;
  };

interface Current {
  data?: unknown;
  error?: ErrorLike;
  loading: boolean;
  variables?: OperationVariables;
}

function useHandlers<Data>(
  { data, error, loading, variables }: Current,
  { onCompleted, onError }: Handlers<Data>,
) {
  const complete = useEffectEvent(() => onCompleted?.(data as Data));
  const fail = useEffectEvent((reason: ErrorLike) => onError?.(reason));
  const isAnswered = Boolean(data) && !loading && !error;
  const question = JSON.stringify(variables);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the cache may hold the answer to another question
  useEffect(() => {
    if (isAnswered) complete();
  }, [isAnswered, question]);
  useEffect(() => {
    if (error) fail(error);
  }, [error]);
}

export function useQuery<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  { onCompleted, onError, freshness, again, ...rest }: QueryOptions<Data, Variables>,
): QueryResult<Data, Variables> {
  const client = useClient();
  const { skip, variables } = rest as { skip?: boolean; variables?: Variables };
  const all = { client, fetchPolicy: policies[freshness], ...rest };
  const result = apollo.useQuery(document, all as apollo.useQuery.Options<Data, Variables>) as QueryResult<
    Data,
    Variables
  >;
  useHandlers(result, { onCompleted, onError });

  // The view follows the cache. It has something to show, so nothing there says that it loads, or that this has failed.
  const askAgain = () =>
    client.query({
      query: document,
      variables: { ...variables, ...(result.data && again?.(result.data as Data)) } as Variables,
      fetchPolicy: 'network-only',
    } as ApolloClient.QueryOptions<Data, Variables>);
  const isFollowed = followed.includes(freshness) && !skip;
  useAskAgain(askAgain, isFollowed);
  const wasStored = useRef(!result.loading).current;
  const isDue = useIsPainted(isFollowed && freshness === 'currentLater' && wasStored);
  const askOnce = useEffectEvent(() => void askAgain().catch(() => undefined));
  useEffect(() => {
    if (isDue) askOnce();
  }, [isDue]);
  return result;
}

type LazyQueryOptions<Data, Variables extends OperationVariables> = apollo.useLazyQuery.Options<
  Data,
  Variables
> &
  Handlers<Data>;

/** The client's own rule is for screens that follow the cache: it would answer each further run from there. */
const keepPolicy = (policy: WatchQueryFetchPolicy) => policy;

function useLazyQuery<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  options: LazyQueryOptions<Data, Variables> = {},
) {
  const { onCompleted, onError, ...rest } = options;
  const all = { client: useClient(), nextFetchPolicy: keepPolicy, ...rest };
  const lazy = apollo.useLazyQuery<Data, Variables>(document, all);
  useHandlers(lazy[1], { onCompleted, onError });
  return lazy;
}

type UseMutation = <Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  options?: apollo.useMutation.Options<Data, Variables>,
) => apollo.useMutation.ResultTuple<Data, Variables>;

// The library's own type also follows which variables the options hold, more than it can prove for any document.
const useLibraryMutation = apollo.useMutation as UseMutation;

export const useMutation: UseMutation = (document, options) =>
  useLibraryMutation(document, { client: useClient(), ...options });

export function useSubscription<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  ...[options]: Optional<apollo.useSubscription.Options<Data, Variables>, Variables>
): apollo.useSubscription.Result<Data> {
  const all = { client: useClient(), ...options } as apollo.useSubscription.Options<Data, Variables>;
  return apollo.useSubscription<Data, OperationVariables>(document as TypedDocumentNode<Data>, all);
}

/** A hook for one document: `export const useGetProfileQuery = queryHook(GetProfileDocument)`. */
export const queryHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (options: QueryOptions<Data, Variables>) =>
    useQuery(document, options);

export const lazyQueryHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (options?: LazyQueryOptions<Data, Variables>) =>
    useLazyQuery(document, options);

export const mutationHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (options?: apollo.useMutation.Options<Data, Variables>) =>
    useMutation(document, options);

export const subscriptionHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (...options: Optional<apollo.useSubscription.Options<Data, Variables>, Variables>) =>
    useSubscription(document, ...options);
