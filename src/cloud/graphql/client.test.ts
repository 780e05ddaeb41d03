/*
 * Runs the real client, with its links and cache, against a fake `fetch`, a fixed clock and a fake
 * token refresh. Each test queues answers in `responses`, starts queries or mutations, and checks
 * `sent`, the returned promises or the cache. Time only moves when a test advances the timers, so
 * a promise that depends on a timer must be started first and awaited after the advance. The
 * client is shared by all tests, so its cache is cleared before each one.
 */
import { gql, type TypedDocumentNode } from '@apollo/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { authService } from '@/platform/identity';
import { authActionCreators } from '@/state/auth/actions';
import { startTestStore } from '@/testing/testStore';
import { graphqlClient } from './client';
import { GetBasicProfilesDocument } from './documents/profiles';
import { CommentPhotoSendState } from './enums';
import { SupersededError } from './links/debounceLink';
import { SignedOutError } from './links/userLinks';

// Vitest moves this call above the imports, so the client already gets the fake service when it is
// loaded.
vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
const refreshToken = vi.mocked(authService.refreshToken);

/**
 * Fixed start time, so that expiry and delays can be given as exact offsets.
 */
const NOW = Date.UTC(2030, 0, 1);
/**
 * Has the form of a JWT, whose middle part is encoded JSON. `exp` is in seconds, hence the
 * division by 1000, and lies one hour after `NOW`.
 */
const FRESH = `head.${btoa(JSON.stringify({ exp: NOW / 1000 + 3600 }))}.sign`;

interface Sent {
  query: string;
  operationName: string;
  variables: Record<string, unknown>;
  headers: Record<string, string>;
}

/**
 * Requests in the order in which they reached `fetch`, including retries.
 */
let sent: Sent[];
/**
 * Answers still to be given, taken from the front. The status is 200 if it is left out.
 */
let responses: { status?: number; body: object }[];

beforeEach(async () => {
  vi.useFakeTimers({ now: NOW });
  refreshToken.mockReset().mockResolvedValue({ token: FRESH });
  // The token is valid for another 60 seconds, so requests at `NOW` are sent with "old".
  const user = { user_id: '7', email: 'ann@example.com', token: 'old', expires_at: NOW + 60_000 };
  startTestStore({ state: { Auth: { user } } });
  sent = [];
  responses = [];
  vi.stubGlobal(
    'fetch',
    async (_url: string, { headers, body }: { headers: Sent['headers']; body: string }) => {
      sent.push({ ...JSON.parse(body), headers });
      // Without a queued answer, a request gets empty data instead of an exception. Tests
      // therefore check the length of `sent` to notice additional requests.
      const { status = 200, body: answer } = responses.shift() ?? { body: { data: null } };
      return new Response(JSON.stringify(answer), {
        status,
        headers: { 'Content-Type': 'application/json' },
      });
    },
  );
  await graphqlClient.clearStore();
  // Vitest runs a function returned by `beforeEach` after the test, so real timers and the real
  // `fetch` come back even if the test fails.
  return () => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  };
});

const tokens = () => sent.map(({ headers }) => headers.authorization);
/**
 * "network-only" skips reading the cache, so a repeated call reaches `fetch` again.
 */
const queryProfiles = () =>
  graphqlClient.query({ query: GetBasicProfilesDocument, fetchPolicy: 'network-only' });
/**
 * The rejection is the second error on purpose: a check of the first error alone would miss it.
 */
const unauthorizedBody = { errors: [{ message: 'A field is missing' }, { message: 'Unauthorized' }] };
const profiles = { data: { profiles: [] } };

/** Response of the service's authoriser to an invalid token. */
const denial = {
  errors: [{ errorType: 'UnauthorizedException', message: 'You are not authorized to make this call.' }],
};

// Rejections come as a GraphQL error with status 200 or 401, or as the authoriser's own error
// type. All must lead to the same sequence: "old" is rejected, the token is refreshed once, and
// the second request carries the new one.
test.each([
  [200, unauthorizedBody],
  [401, unauthorizedBody],
  [401, denial],
])('a rejection with status %i is retried once with a new token: %o', async (status, body) => {
  responses = [{ status, body }, { body: profiles }];
  expect((await queryProfiles()).data).toEqual({ profiles: [] });
  expect(tokens()).toEqual(['old', FRESH]);
  expect(refreshToken).toHaveBeenCalledTimes(1);
});

// Guards against an endless loop of refreshing and retrying: after two requests and one refresh,
// the error goes to the caller.
test('the caller receives a second rejection', async () => {
  responses = [{ body: unauthorizedBody }, { body: unauthorizedBody }];
  await expect(queryProfiles()).rejects.toThrow('Unauthorized');
  expect(sent).toHaveLength(2);
  expect(refreshToken).toHaveBeenCalledTimes(1);
});

test('other errors are returned immediately, and failed connections are retried', async () => {
  // The lower-case message is an ordinary error. It must not be taken for the rejection
  // "Unauthorized", which would cause a second request.
  responses = [{ body: { errors: [{ message: 'unauthorized' }] } }];
  await expect(queryProfiles()).rejects.toThrow('unauthorized');
  expect(sent).toHaveLength(1);

  responses = [{ status: 503, body: {} }, { body: profiles }];
  const answer = queryProfiles();
  // The query is started but not awaited before this line, because a delayed retry would never run
  // while the clock stands still.
  await vi.runAllTimersAsync();
  expect((await answer).data).toEqual({ profiles: [] });
});

test('a request without a response ends after the time limit', async () => {
  // This `fetch` never answers. It only fails when the client aborts its signal, so without a time
  // limit the test would hang.
  vi.stubGlobal('fetch', (_url: string, { signal }: { signal: AbortSignal }) => {
    return new Promise((_resolve, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason));
    });
  });
  // Two equal queries run at once, and both callers must get the failure, even if they share a
  // request. `allSettled` handles the rejections before the clock is advanced.
  const results = Promise.allSettled([queryProfiles(), queryProfiles()]);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await results).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }]);
});

test('an expired token is refreshed first, and tokens are never logged', async () => {
  const log = vi.spyOn(console, 'groupCollapsed').mockReturnValue();
  const details = vi.spyOn(console, 'log').mockReturnValue();
  // Exactly the expiry time of the user's token, which already counts as expired.
  vi.setSystemTime(NOW + 60_000);
  // The first request already has the new token. Its rejection causes a retry, so `tokens()` has
  // the new token twice and "old" never appears.
  responses = [{ body: unauthorizedBody }, { body: unauthorizedBody }];
  await expect(queryProfiles()).rejects.toThrow();
  expect(tokens()).toEqual([FRESH, FRESH]);
  expect(sent[0]?.headers).toMatchObject({ 'accept-language': 'en', 'tvl-region': expect.any(String) });
  const logged = JSON.stringify([...log.mock.calls, ...details.mock.calls]);
  // Proves that something was logged. Otherwise the next check would also pass with an empty log.
  expect(logged).toContain('Unauthorized');
  expect(logged).not.toContain(FRESH);
});

test('fields that the app adds to responses are computed for each response', async () => {
  const ann = {
    __typename: 'Profile',
    user_id: '7',
    username: 'ann',
    display_picture: 'https://m.example/a.jpg',
  };
  responses = [1, 2].map(() => ({ body: { data: { profiles: [ann] } } }));
  // Loops over a copy, because each request removes an entry from `responses`. With the array
  // itself, the loop would end after one of the two rounds.
  for (const _ of responses.slice()) {
    const [profile] = (await queryProfiles()).data?.profiles ?? [];
    expect(profile).toMatchObject({ username: 'ann', pictureSource: { uri: 'https://m.example/a.jpg' } });
  }
  // The field is requested by the document but computed in the client, so the service must not see
  // it.
  expect(sent[0]?.query).not.toContain('pictureSource');
});

const UpdateRecipeLike: TypedDocumentNode<object, { recipe_id: string; liked: boolean }> = gql`
  mutation UpdateRecipeLike($recipe_id: ID!, $liked: Boolean!) {
    recipeLikedUpdate(recipe_id: $recipe_id, liked: $liked) {
      recipe_id
      liked
    }
  }
`;

const Liked = gql`
  fragment Liked on Recipe {
    recipe_id
    liked
  }
`;

/**
 * The id has the cache's format: type name, then the key fields as JSON. `true` includes
 * optimistic values, so a like is visible before its response. The result is undefined if the
 * cache has no such recipe.
 */
const isLiked = (recipe_id: string) =>
  graphqlClient.readFragment<{ liked: boolean }>(
    { id: `Recipe:{"recipe_id":"${recipe_id}"}`, fragment: Liked },
    true,
  )?.liked;

const createLikeResponse = (recipe_id: string, liked: boolean) => ({
  body: { data: { recipeLikedUpdate: { __typename: 'Recipe', recipe_id, liked } } },
});

/**
 * Returns a promise that doesn't reject: "sent" after a response, "replaced" if a later like took
 * its place, and false for any other error. Tests can therefore ignore the result without an
 * unhandled rejection.
 */
function like(recipe_id: string, liked = true) {
  const recipeLikedUpdate = { __typename: 'Recipe', recipe_id, liked };
  return graphqlClient
    .mutate({
      mutation: UpdateRecipeLike,
      variables: { recipe_id, liked },
      optimisticResponse: { recipeLikedUpdate },
      context: { debounceKey: 'UpdateRecipeLike', debounceTimeout: 500 },
    })
    .then(
      () => 'sent',
      (error) => error instanceof SupersededError && 'replaced',
    );
}

// Recipe A is liked at 0 ms, then B is liked and A unliked at 100 ms. At 600 ms, both delays of
// 500 ms are over. B is sent before A because A's last change came after it. Both recipes use the
// same `debounceKey`, so the key alone must not decide what is replaced.
test('only the last of several quick likes is sent, separately for each recipe', async () => {
  responses = [createLikeResponse('B', true), createLikeResponse('A', false)];
  const first = like('A');
  await vi.advanceTimersByTimeAsync(100);
  like('B');
  const last = like('A', false);
  // Nothing has been sent yet. The value comes from the optimistic response of the last call.
  expect(isLiked('A')).toBe(false);
  await vi.advanceTimersByTimeAsync(500);
  expect(sent.map(({ variables }) => variables)).toEqual([
    { recipe_id: 'B', liked: true },
    { recipe_id: 'A', liked: false },
  ]);
  expect(await Promise.all([first, last])).toEqual(['replaced', 'sent']);
  expect([isLiked('A'), isLiked('B')]).toEqual([false, true]);

  // A change after the delay is a new request and isn't held back by the earlier ones.
  responses = [createLikeResponse('A', true)];
  like('A');
  await vi.advanceTimersByTimeAsync(600);
  expect(sent).toHaveLength(3);
});

const GetCommentSubmission = gql`
  query GetCommentSubmission($commentId: ID!) {
    commentSubmission(commentId: $commentId) @client {
      comment_id
      photoSubmission {
        commentId
        state
        media {
          type
          url
          localUrl
        }
      }
    }
  }
`;

const UpdateComment = gql`
  mutation UpdateComment($comment_id: ID!, $media: [CommentMediaInput]) {
    commentUpdate(comment_id: $comment_id, media: $media) {
      comment_id
    }
  }
`;

/** Writes the progress of a photo upload to the cache. */
function writeSubmission(commentId: string, state: CommentPhotoSendState) {
  const url = `https://media.example/${commentId}.jpg`;
  // `__typename` and `localUrl` are stored here but must not be sent, as the expected variables of
  // the comment show.
  const media = [{ __typename: 'CommentMedia', type: 'image', url, localUrl: 'file:///photo.jpg' }];
  graphqlClient.writeQuery({
    query: GetCommentSubmission,
    variables: { commentId },
    data: {
      commentSubmission: {
        __typename: 'Comment',
        comment_id: commentId,
        photoSubmission: { __typename: 'CommentPhotoSubmission', commentId, state, media },
      },
    },
  });
  // Advancing by 0 ms doesn't move the clock, but lets pending promises and notifications run, so
  // watchers know the new state when the caller continues.
  return vi.advanceTimersByTimeAsync(0);
}

/**
 * Passes the watched upload state in the request's context. The mutation is held back until that
 * state is a success or a failure.
 */
function sendComment(commentId: string) {
  const photoStateObservable = graphqlClient.watchQuery({
    query: GetCommentSubmission,
    variables: { commentId },
  });
  return graphqlClient.mutate({
    mutation: UpdateComment,
    variables: { comment_id: commentId },
    context: { photoStateObservable },
  });
}

test('a comment is sent after its photos, with their addresses', async () => {
  responses = [{ body: { data: { commentUpdate: { __typename: 'Comment', comment_id: '1' } } } }];
  const update = sendComment('1');
  await vi.advanceTimersByTimeAsync(0);
  await writeSubmission('1', CommentPhotoSendState.Sending);
  expect(sent).toEqual([]);
  await writeSubmission('1', CommentPhotoSendState.Success);
  // The repeated success must not send the comment a second time.
  await writeSubmission('1', CommentPhotoSendState.Success);
  await update;
  expect(sent.map(({ variables }) => variables)).toEqual([
    { comment_id: '1', media: [{ type: 'image', url: 'https://media.example/1.jpg' }] },
  ]);
});

test('a comment isn’t sent if its photo fails', async () => {
  // The expectation is attached before the failure is written, so that the rejection is handled
  // when it occurs.
  const update = expect(sendComment('2')).rejects.toMatchObject({
    message: 'Comment photo failed to send',
    extraInfo: { variables: { comment_id: '2' }, photoSubmission: { state: 'FAILED' } },
  });
  await writeSubmission('2', CommentPhotoSendState.Failed);
  await update;
  expect(sent).toEqual([]);
});

/**
 * Builds a page of the list. `after` is the cursor for the next page, and null marks the last one:
 * `(['1', '2'], '2')` gives `has_more: true`.
 */
const createCooksResponse = (ids: string[], after: string | null) => {
  const cook = (cooking_history_id: string) => ({ __typename: 'CookingHistory', cooking_history_id });
  const page = { __typename: 'CookingHistories', after, has_more: !!after, cooking_history: ids.map(cook) };
  return { body: { data: { cookingHistory: page } } };
};

const GetCooks: TypedDocumentNode<{ cookingHistory: { cooking_history: { cooking_history_id: string }[] } }> =
  gql`
  query GetCooks($after: String) {
    cookingHistory(after: $after) {
      after
      has_more
      cooking_history {
        cooking_history_id
      }
    }
  }
`;

// The first page gives 1 and 2, the next adds 3, and the reload leaves only 2, so items 1 and 3
// are gone.
test('loading more items extends a list, and a reload replaces it', async () => {
  responses = [
    createCooksResponse(['1', '2'], '2'),
    createCooksResponse(['3'], null),
    createCooksResponse(['2'], null),
  ];
  const list = graphqlClient.watchQuery({ query: GetCooks, fetchPolicy: 'cache-and-network' });
  // A watched query requests nothing until it has a subscriber.
  list.subscribe(() => undefined);
  const ids = async () => {
    await vi.advanceTimersByTimeAsync(0);
    const { data } = list.getCurrentResult();
    return data?.cookingHistory?.cooking_history?.map((cook) => cook?.cooking_history_id);
  };
  expect(await ids()).toEqual(['1', '2']);
  // The same value as the cursor in the first response. Without `keepsPages`,
  // `getPaginationMergeFunction` drops a page whose `after` differs from the stored one.
  await list.fetchMore({ variables: { after: '2' } });
  expect(await ids()).toEqual(['1', '2', '3']);
  await list.refetch();
  expect(await ids()).toEqual(['2']);
});

// When the list is reopened, the cache has 2, 1 and 0. The new first page must replace all three.
// If it were merged, 3 would be at the end.
test('a new cook is at the top when the list is reopened', async () => {
  responses = [
    createCooksResponse(['2', '1'], '1'),
    createCooksResponse(['0'], null),
    createCooksResponse(['3', '2'], '2'),
  ];
  const open = async () => {
    const list = graphqlClient.watchQuery({ query: GetCooks, fetchPolicy: 'cache-and-network' });
    const subscription = list.subscribe(() => undefined);
    await vi.advanceTimersByTimeAsync(0);
    return { list, leave: () => subscription.unsubscribe() };
  };
  const first = await open();
  await first.list.fetchMore({ variables: { after: '1' } });
  first.leave();
  const { list } = await open();
  const { data } = list.getCurrentResult();
  expect(data?.cookingHistory?.cooking_history?.map((cook) => cook?.cooking_history_id)).toEqual(['3', '2']);
});

/**
 * Error for a missing profile in the record at index `place` of the list. The path is what
 * connects the error to its record.
 */
const noProfile = (place: number) => ({
  message: 'Cannot return null for a non-nullable type',
  path: ['cookingHistory', 'cooking_history', place, 'profile'],
});

// With three records and errors for 0 and 2, record 1 is complete, so the data is kept, including
// the incomplete records. With errors for both of two records, or with an unrelated error, the
// query fails.
test.each([
  ['doesn’t affect the other records', ['1', '2', '3'], [noProfile(0), noProfile(2)], ['1', '2', '3']],
  ['is a failure if there are no other records', ['1', '2'], [noProfile(0), noProfile(1)], undefined],
  ['doesn’t hide other errors', ['1', '2'], [noProfile(0), { message: 'No' }], undefined],
])('an incomplete record %s', async (_, ids, errors, expected) => {
  const { body } = createCooksResponse(ids, null);
  responses = [{ body: { ...body, errors } }];
  // Turns a failed query into undefined data, which is the expected value of the failing cases.
  const { data } = await graphqlClient.query({ query: GetCooks }).catch(() => ({ data: undefined }));
  expect(data?.cookingHistory.cooking_history.map((cook) => cook.cooking_history_id)).toEqual(expected);
});

test('a watched query requests data for new variables, but not after a change of the cache', async () => {
  responses = [createCooksResponse(['1'], null), createCooksResponse(['2'], null)];
  const list = graphqlClient.watchQuery({ query: GetCooks, fetchPolicy: 'cache-and-network' });
  list.subscribe(() => undefined);
  await vi.advanceTimersByTimeAsync(0);
  // `overwrite` replaces the stored list without passing it to the merge function. The watcher is
  // notified but must not send a request, because its policy became "cache-first" after the first
  // fetch.
  graphqlClient.writeQuery({
    query: GetCooks,
    data: createCooksResponse(['3'], null).body.data,
    overwrite: true,
  });
  await vi.advanceTimersByTimeAsync(0);
  expect(sent).toHaveLength(1);
  // New variables restore the initial policy, "cache-and-network", so a second request follows.
  await list.setVariables({ after: '1' });
  expect(sent).toHaveLength(2);
});

// The three answers would lead to a retry after a failed connection, a retry with a new token, and
// a write to the cache. Each must stop once the user has changed.
test.each([
  ['is not sent again for the next user', { status: 503, body: {} }],
  ['is not sent with the next user’s token', { body: unauthorizedBody }],
  ['is not stored for the next user', createLikeResponse('soup', true)],
])('if the user signs out before the response, a change %s', async (_, answer) => {
  const { dispatch } = startTestStore({ state: { Auth: { user: { user_id: '7' } } } });
  // The second answer is there for a wrongly repeated request, which would then succeed and be
  // noticed below.
  responses = [answer, createLikeResponse('soup', true)];
  const change = graphqlClient.mutate({
    mutation: UpdateRecipeLike,
    variables: { recipe_id: 'soup', liked: true },
  });
  const outcome = expect(change).rejects.toThrow(SignedOutError);
  // Lets promises run until the request has reached `fetch`, without moving the clock. The user
  // then changes while the mutation is still in progress.
  while (sent.length === 0) await Promise.resolve();
  dispatch(authActionCreators.setUser({ user_id: '8' }));
  // Gives a delayed retry the chance to run, so that the count of one request is meaningful.
  await vi.runAllTimersAsync();
  await outcome;
  expect(sent).toHaveLength(1);
  expect(isLiked('soup')).toBeUndefined();
});
