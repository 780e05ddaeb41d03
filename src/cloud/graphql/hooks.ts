import type {
  ApolloClient,
  ErrorLike,
  OperationVariables,
  TypedDocumentNode,
  WatchQueryFetchPolicy,
} from '@apollo/client';
import * as apollo from '@apollo/client/react';
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { useRefreshOnReturn } from '@/ui/shared/fetch/useRefreshOnReturn';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { graphqlClient } from './client';

/**
 * Returns the app's GraphQL client, or in tests the client of an `ApolloProvider`. The app itself has no
 * `ApolloProvider`, which keeps Apollo out of the initial bundle.
 */
export function useGraphqlClient(): ApolloClient {
  return useContext(apollo.getApolloContext()).client ?? graphqlClient;
}

interface Handlers<Data> {
  /** Called after each response, also from the cache. Not called when the cache changes later. */
  onCompleted?: (data: Data) => void;
  onError?: (error: ErrorLike) => void;
}

/** Fetch policies, keyed by how current the data must be. */
const policies = {
  /** Uses stored data if possible. For data that doesn't change or is updated in other ways. */
  stored: 'cache-first',
  /** Only uses data that other views have loaded. */
  known: 'cache-only',
  /**
   * Shows stored data and reloads it when the view opens. Later changes arrive in other ways, for example through a
   * subscription.
   */
  opened: 'cache-and-network',
  /** Shows stored data and reloads it, also when the user returns after a while. */
  current: 'cache-and-network',
  /**
   * Like `current`, but reloads stored data only after the view has appeared with it, so that the request doesn't delay
   * the view.
   */
  currentLater: 'cache-first',
  /** Ignores stored data. */
  new: 'network-only',
} as const satisfies Record<string, WatchQueryFetchPolicy>;

type Freshness = keyof typeof policies;

const reloadedPolicies: readonly Freshness[] = ['current', 'currentLater'];

/** Arguments of a hook. The options can be left out if no variable is required. */
type Optional<Options, Variables> =
  Record<never, never> extends Variables ? [options?: Options] : [options: Options];

type QueryResult<Data, Variables extends OperationVariables> = apollo.useQuery.Result<
  Data,
  Variables,
  'empty' | 'complete' | 'streaming'
>;
export type QueryOptions<Data, Variables extends OperationVariables> = Omit<
  apollo.useQuery.Options<Data, Variables>,
  'fetchPolicy'
> &
  Handlers<Data> & {
    freshness: Freshness;
    /**
     * Returns variables for reloading. A list with pages must load as many items as it shows. Otherwise the user would
     * lose their position.
     */
    getReloadVariables?: (shown: Data) => Partial<Variables>;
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
  const isLoaded = Boolean(data) && !loading && !error;
  const variablesKey = JSON.stringify(variables);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the cache may already hold the data for new variables
  useEffect(() => {
    if (isLoaded) complete();
  }, [isLoaded, variablesKey]);
  useEffect(() => {
    if (error) fail(error);
  }, [error]);
}

export function useQuery<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  { onCompleted, onError, freshness, getReloadVariables, ...rest }: QueryOptions<Data, Variables>,
): QueryResult<Data, Variables> {
  const client = useGraphqlClient();
  const { skip, variables } = rest as { skip?: boolean; variables?: Variables };
  const all = { client, fetchPolicy: policies[freshness], ...rest };
  const result = apollo.useQuery(document, all as apollo.useQuery.Options<Data, Variables>) as QueryResult<
    Data,
    Variables
  >;
  useHandlers(result, { onCompleted, onError });

  // Reloads the data in the background. The result reaches the view through the cache. The view already shows data, so
  // it needs neither a loading state nor an error.
  const reload = () =>
    client.query({
      query: document,
      variables: { ...variables, ...(result.data && getReloadVariables?.(result.data as Data)) } as Variables,
      fetchPolicy: 'network-only',
    } as ApolloClient.QueryOptions<Data, Variables>);
  const isFollowed = reloadedPolicies.includes(freshness) && !skip;
  useRefreshOnReturn(reload, isFollowed);
  const wasStored = useRef(!result.loading).current;
  const isReloadDue = useIsPainted(isFollowed && freshness === 'currentLater' && wasStored);
  const reloadInBackground = useEffectEvent(() => void reload().catch(() => undefined));
  useEffect(() => {
    if (isReloadDue) reloadInBackground();
  }, [isReloadDue]);
  return result;
}

type LazyQueryOptions<Data, Variables extends OperationVariables> = apollo.useLazyQuery.Options<
  Data,
  Variables
> &
  Handlers<Data>;

/** Keeps the query's fetch policy when it runs again. By default, the client would use the cache for later runs. */
const keepPolicy = (policy: WatchQueryFetchPolicy) => policy;

function useLazyQuery<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  options: LazyQueryOptions<Data, Variables> = {},
) {
  const { onCompleted, onError, ...rest } = options;
  const all = { client: useGraphqlClient(), nextFetchPolicy: keepPolicy, ...rest };
  const lazy = apollo.useLazyQuery<Data, Variables>(document, all);
  useHandlers(lazy[1], { onCompleted, onError });
  return lazy;
}

type UseMutation = <Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  options?: apollo.useMutation.Options<Data, Variables>,
) => apollo.useMutation.ResultTuple<Data, Variables>;

// Cast the library's hook: its type also checks the variables in the options, which TypeScript can't verify for any
// document.
const useLibraryMutation = apollo.useMutation as UseMutation;

export const useMutation: UseMutation = (document, options) =>
  useLibraryMutation(document, { client: useGraphqlClient(), ...options });

export function useSubscription<Data, Variables extends OperationVariables>(
  document: TypedDocumentNode<Data, Variables>,
  ...[options]: Optional<apollo.useSubscription.Options<Data, Variables>, Variables>
): apollo.useSubscription.Result<Data> {
  const all = { client: useGraphqlClient(), ...options } as apollo.useSubscription.Options<Data, Variables>;
  return apollo.useSubscription<Data, OperationVariables>(document as TypedDocumentNode<Data>, all);
}

/** Creates the hook of a document: `export const useGetProfileQuery = createQueryHook(GetProfileDocument)`. */
export const createQueryHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (options: QueryOptions<Data, Variables>) =>
    useQuery(document, options);

export const createLazyQueryHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (options?: LazyQueryOptions<Data, Variables>) =>
    useLazyQuery(document, options);

export const createMutationHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (options?: apollo.useMutation.Options<Data, Variables>) =>
    useMutation(document, options);

export const createSubscriptionHook =
  <Data, Variables extends OperationVariables>(document: TypedDocumentNode<Data, Variables>) =>
  (...options: Optional<apollo.useSubscription.Options<Data, Variables>, Variables>) =>
    useSubscription(document, ...options);
