/*
 * Runs the comments page and the reply thread in a browser against a mocked GraphQL service.
 * `startService` puts a link with fixed answers into the app's client and records the mutations.
 * `holdRequests` wraps the link that is in place at that moment, so it has to come after
 * `startService`. A test then opens a route, acts through page locators, and checks the page, the
 * recorded mutations, the store or the unsent texts. The fixtures are shared; `replies` is the one
 * that tests reassign, and it is restored before each test along with the Apollo cache.
 */
import { ApolloLink } from '@apollo/client';
import { Observable, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { cache, graphqlClient } from '@/cloud/graphql/client';
import type { CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';
import { goBack, navigate } from '@/navigation/navigationService';
import { authActionCreators } from '@/state/auth/actions';
import { commentActionCreators } from '@/state/comment/actions';
import { pressTwice } from '@/testing/doublePresses';
import { appearances, findLayoutFaults, setAppearance } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { toasts } from '@/ui/design/toast/toasts';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';
import { createOptimisticComment } from './data/optimistic';
import { storeFailedComment } from './sending/failedComments';
import { getUnsentText } from './sending/unsent';

// Loads both screens before the first test, so that the time for loading these modules doesn't
// count against a test's timeouts.
await Promise.all([import('./screen/Comments'), import('./thread/Replies')]);

/**
 * An inline image needs no network. Percent-encoding leaves no raw # in it, so the photos below
 * can append a fragment.
 */
const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><path fill="peru" d="M0 0h1v1H0"/></svg>')}`;
const createProfile = (user_id: string, username: string) => ({
  ...{ __typename: 'Profile', user_id, username, display_picture: picture, pictureSource: null },
});
/**
 * Author of the comments unless a test says otherwise. The long name strains the row with the
 * author in the layout check.
 */
const emil = createProfile('emil', 'emil_the_griller_of_the_north');
/**
 * The signed-in user, see `state`. Comments with this author are the user's own.
 */
const ann = createProfile('ann', 'ann');
const recipe = {
  ...{ __typename: 'Recipe', recipe_id: 'r', name: 'Beef Stew with Red Wine', device_used: 'TP21' },
  cover_photo: picture,
  profiles: [{ __typename: 'ProfileRecipe', profile_recipe_id: 'p', profile: emil }],
};
const review = { __typename: 'CommentType', comment_type_id: 'review', name: 'Review' };
const types = [{ ...review, comment_type_id: 'general', name: 'General' }, review];

/**
 * Starts from the app's own optimistic comment and overrides it. `known` is spread last and so
 * wins over every default: `{ parent_id: '1' }` makes a reply to comment 1. The cast is needed
 * because the fixtures carry just some of the fields.
 */
const comment = (comment_id: string, message: string, known: object = {}) =>
  ({
    ...createOptimisticComment({ comment_id, message, recipe_id: 'r', viewer_reaction: null }),
    ...{
      created_at: '2020-01-01T10:00:00Z',
      user_id: 'emil',
      user_profile: emil,
      recipe,
      photoSubmission: null,
    },
    ...{ parent_comment: null, user_rating: null, replies_count: 0, reactions_count: 0, ...known },
  }) as unknown as CommentWithPhotoSubmission;

/**
 * Five photos whose URLs end in #0 to #4. The fragment makes the URLs distinct while the picture
 * stays the same.
 */
const media = Array.from({ length: 5 }, (_, index) => ({
  ...{ __typename: 'CommentMedia', type: 'image', url: `${picture}#${index}` },
}));
const first = comment('1', 'The beef falls apart, and the sauce needs nothing more.', {
  ...{ media, type: review, comment_type_id: 'review', reactions_count: 1234, replies_count: 1 },
  user_rating: { __typename: 'Rating', rating: 4, rating_id: 'x' },
});
/**
 * The mock counts a deleted comment like any other, so the list has a total of 2.
 */
const deleted = comment('2', 'Gone', { deleted_at: '2020-01-02T10:00:00Z', replies_count: 3 });
const reply = comment('3', 'With ten minutes less.', { parent_id: '1', displayType: 'REPLY', media });
/**
 * Wraps items as a complete connection: `has_more` is false, so no further page follows. The name
 * serves both as the type's prefix and as the key of the items.
 */
const pageOf = (name: 'comments' | 'replies', items: object[]) => ({
  __typename: name === 'comments' ? 'CommentsConnection' : 'RepliesConnection',
  ...{ after: null, has_more: false, total: items.length, [name]: items },
});

/**
 * Read anew at each request for the thread. A test that reassigns it changes what the next fetch
 * returns.
 */
let replies = [reply];

/**
 * Mocks the service. It refuses the mutations named in `failingOperations`, once each and in that order. Returns the
 * names of all mutations that the app has sent.
 */
function startService(failingOperations: string[] = []) {
  // The caller gets this same array, so it keeps growing as the app sends more.
  const changes: string[] = [];
  // Wraps an answer so that the call is recorded first and refused or answered afterwards. Refused
  // mutations are therefore in the list too. With two entries of `StartCommentDraft`, the first
  // two calls throw and the third gets its answer.
  const change = (name: string, answer: object) => () => {
    changes.push(name);
    // Only the head of the list is compared. A name further back has to wait until those before it
    // have been refused.
    if (failingOperations[0] !== name) return answer;
    failingOperations.shift();
    throw new Error('No');
  };
  const draft = { __typename: 'Comment', comment_id: 'd', recipe_id: 'r', parent_id: null, is_draft: true };
  const resolvers: Record<string, (variables: Record<string, string>) => object> = {
    GetBasicProfiles: () => ({ profiles: [{ ...ann, bio: null }] }),
    GetCommentTypes: () => ({ commentTypes: types }),
    GetRecipeComments: () => ({ recipeComments: pageOf('comments', [first, deleted]) }),
    // Returns comment 1 whatever ID was asked for.
    GetCommentWithReplies: () => ({ comment: { ...first, replies_connection: pageOf('replies', replies) } }),
    StartCommentDraft: change('StartCommentDraft', { commentCreate: draft }),
    DeleteCommentDraft: change('DeleteCommentDraft', { commentDeletePermanently: { success: true } }),
    // The message becomes part of the recorded name, so tests can check what was sent. As that
    // name depends on the variables, the change is created and called within the same request.
    UpdateComment: ({ commentId = '', message = '' }) =>
      change(`UpdateComment ${message}`, { commentUpdate: comment(commentId, message) })(),
  };
  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          const answer = resolvers[operationName];
          // An operation without a resolver gets no answer and no error, so it stays pending.
          if (!answer) return;
          // A refusal thrown by a resolver has to be passed to the observer to reach the app as a
          // failed request.
          try {
            observer.next({ data: answer(variables) as Record<string, unknown> });
            observer.complete();
          } catch (error) {
            observer.error(error);
          }
        }),
    ),
  );
  return changes;
}

/** Delays all requests of one operation until the test answers or refuses them. */
function holdRequests(name: string) {
  // Requests for other operations go on to this link. As it may itself be a holding link, two
  // operations can be held at once.
  const service = graphqlClient.link;
  const waiting: { answer: () => void; refuse: () => void }[] = [];
  graphqlClient.setLink(
    new ApolloLink((operation, forward) => {
      if (operation.operationName !== name) return service.request(operation, forward);
      return new Observable((observer) => {
        waiting.push({
          // The service sees the request only now, so a held mutation isn't recorded until it is
          // answered.
          answer: () => service.request(operation, forward).subscribe(observer),
          refuse: () => observer.error(new Error('No')),
        });
      });
    }),
  );
  const finishRequests = (how: 'answer' | 'refuse') => () => {
    // `splice(0)` empties the queue before the first request finishes. Each one is thus settled
    // once, and requests that arrive later wait for the next call.
    for (const request of waiting.splice(0)) request[how]();
  };
  return {
    // Refusing or answering affects only requests that already wait, so tests poll this first
    // where the request may not have been sent yet.
    isPending: () => waiting.length > 0,
    answer: finishRequests('answer'),
    refuse: finishRequests('refuse'),
  };
}

beforeEach(async () => {
  await page.viewport(390, 844);
  // Comments cached by an earlier test could otherwise appear before the mocked service has
  // answered.
  await cache.reset();
  replies = [reply];
});

const comments = { name: 'Comments', params: { recipeId: 'r' } } as const;
const state = { Auth: { user: { user_id: 'ann', email: 'ann@example.com' } } };
/**
 * `Main` lies below the opened screen, so that `goBack` has somewhere to go.
 */
const open = (route: { name: 'Comments' | 'Replies'; params: object }) =>
  renderApp({ routes: [{ name: 'Main' }, route], state });
const field = () => page.getByRole('textbox', { name: 'Add a comment' });
/**
 * A locator looks for its element at each use, so it can be created before the app is rendered.
 */
const send = page.getByRole('button', { name: 'Send', exact: true });

/**
 * The failed comment is stored before the page opens, so the list shows it next to those from the
 * service.
 */
async function showComments() {
  startService();
  storeFailedComment(comment('4', 'We left out the wine.', { user_id: 'ann', user_profile: ann }));
  await open(comments);
  await expect.element(field()).toBeVisible();
}
async function showThread() {
  startService();
  await open({ name: 'Replies', params: { parentCommentId: '1', commentId: '3' } });
  await expect.element(page.getByText('With ten minutes less.')).toBeVisible();
}
/**
 * Sends a comment that the service refuses. The field then shows everything that it can contain: text, comment types
 * and an error.
 */
async function failToSend() {
  // The app asks for a draft twice before the error appears, so both requests have to be refused.
  startService(['StartCommentDraft', 'StartCommentDraft']);
  await open(comments);
  await field().fill('So good');
  await send.click();
  await expect.element(page.getByText(/could not be sent/)).toBeVisible();
}
async function openFailed() {
  await showComments();
  await page.getByRole('button', { name: /^Comment failed/ }).click();
  await expect.element(page.getByRole('button', { name: 'Delete', exact: true })).toBeVisible();
}
// Check the layout in English only: the app has no comments in French.
const states = { list: showComments, thread: showThread, refused: failToSend, resend: openFailed };
/**
 * Pairs each state with each appearance, so every combination becomes a test of its own.
 */
const pictures = Object.entries(states).flatMap(([name, show]) =>
  appearances.map((appearance) => ({ name, show, ...appearance })),
);
test.each(pictures)(
  'no text is cut off: $name, $theme, text size $size',
  async ({ name, show, ...appearance }) => {
    // Set before the app renders, so that the first layout already has this theme and text size.
    setAppearance(appearance);
    await show();
    expect(await findLayoutFaults(`comments-${name}`, appearance)).toEqual([]);
  },
);

test('the number of comments is shown only after they have loaded', async () => {
  startService();
  const list = holdRequests('GetRecipeComments');
  await open(comments);
  await expect.poll(list.isPending).toBe(true);
  // Without `exact`, "COMMENTS" would also match the heading "2 COMMENTS", and the checks before
  // loading would prove nothing.
  const count = (text: string) => page.getByRole('heading', { name: text, exact: true });
  await expect.element(count('COMMENTS')).toBeVisible();
  list.refuse();
  await expect.element(page.getByRole('button', { name: 'Try Again' })).toBeVisible();
  await expect.element(count('COMMENTS')).toBeVisible();
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect.poll(list.isPending).toBe(true);
  list.answer();
  // The two are `first` and `deleted`.
  await expect.element(count('2 COMMENTS')).toBeVisible();
});

test('a text stays in its field until it is being sent, and is sent only once', async () => {
  const changes = startService(['StartCommentDraft', 'StartCommentDraft']);
  await open(comments);
  await field().fill('So good');
  await send.click();
  await expect.element(page.getByText(/could not be sent/)).toBeVisible();
  await expect.element(field()).toHaveValue('So good');

  // The second press must not send again: the list below has one draft and one update after the
  // two refused requests.
  await pressTwice(send);
  await expect.element(field()).toHaveValue('');
  await expect.element(page.getByText('So good')).toBeVisible();
  expect(changes.slice(2)).toEqual(['StartCommentDraft', 'UpdateComment So good']);

  // Entries 0 to 3 belong to the two attempts. Focusing the field asks for a new draft as entry 4,
  // and leaving without sending deletes it as entry 5.
  await field().click();
  await expect.poll(() => changes.slice(4)).toEqual(['StartCommentDraft']);
  goBack();
  await expect.poll(() => changes.slice(5)).toEqual(['DeleteCommentDraft']);
});

test('a text that fails to send after its screen was closed is back when the screen opens again', async () => {
  startService();
  const { refuse } = holdRequests('StartCommentDraft');
  await open(comments);
  await field().fill('So good');
  await send.click();
  goBack();
  // Waits until the screen is gone, so that the refusal finds no field to return the text to.
  await expect.element(field()).not.toBeInTheDocument();
  refuse();
  await expect.poll(() => toasts.getShown()).toMatchObject({ text1: 'COMMENT FAILED' });
  // Pressing the toast leads back to the comments, where the text is restored.
  toasts.getShown()?.onPress?.();
  await expect.element(field()).toHaveValue('So good');
});

test('an unfinished text is back when its screen opens again', async () => {
  startService();
  await open(comments);
  await field().fill('Half a thought');
  goBack();
  // Without this wait, the check after navigating could find the old field, which still holds its
  // text.
  await expect.element(field()).not.toBeInTheDocument();
  navigate(comments.name, comments.params);
  await expect.element(field()).toHaveValue('Half a thought');

  // Emptying the field counts as a change too: the earlier text must not return.
  await field().fill('');
  goBack();
  await expect.element(field()).not.toBeInTheDocument();
  navigate(comments.name, comments.params);
  await expect.element(field()).toHaveValue('');
});

test('an unfinished text keeps the chosen comment type', async () => {
  startService();
  await open(comments);
  await field().fill('With or without wine?');
  await page.getByRole('radio', { name: 'Review' }).click();
  goBack();
  await expect.element(field()).not.toBeInTheDocument();
  navigate(comments.name, comments.params);
  await field().click();
  await expect.element(page.getByRole('radio', { name: 'Review' })).toBeChecked();

  // Sending clears the remembered type together with the text, so the choice falls back to
  // General.
  await send.click();
  await expect.element(field()).toHaveValue('');
  await expect.element(page.getByRole('radio', { name: 'General' })).toBeChecked();
});

test('an unfinished edit is back when the comment is edited again, until it is sent', async () => {
  const urls = ['soup', 'bowl'].map((name) => `${location.origin}/${name}.jpg`);
  const photos = urls.map((url) => ({ __typename: 'CommentMedia', type: 'image', url }));
  const own = comment('7', 'Too salty.', { user_id: 'ann', user_profile: ann, media: photos });
  const changes = startService();
  // Puts the user's own reply into the thread in place of the usual one, because the test edits
  // it.
  replies = [{ ...own, parent_id: '1', displayType: 'REPLY' } as typeof reply];
  const { dispatch, getState } = await open({ name: 'Replies', params: { parentCommentId: '1' } });
  // The photos chosen for comment 7 are keyed by their URL, so the keys can be compared with
  // `urls`.
  const getChosenPhotos = () => Object.keys(getState().Comment.uploadCommentPhotosState?.[7] ?? {});
  // Limited to the dialog, because the thread behind it has a text field as well.
  const edited = page.getByRole('dialog').getByRole('textbox');
  async function edit() {
    // The reply stands below its parent, so the last of these buttons is its own.
    await page.getByRole('button', { name: /^More/ }).last().click();
    await page.getByRole('button', { name: 'Edit' }).click();
    await expect.element(edited).toBeVisible();
  }
  const leave = async () => {
    await userEvent.keyboard('{Escape}');
    await expect.element(edited).not.toBeInTheDocument();
  };
  await edit();
  await edited.fill('Too salty, as I took');
  const [soup = '', bowl] = urls;
  // Removes the first photo from the edit, which leaves `bowl`.
  dispatch(commentActionCreators.deleteCommentPhoto({ commentId: '7', localMediaPath: soup }));
  await leave();
  await expect.element(page.getByText('Too salty.')).toBeVisible();
  // Closing the dialog clears the photos from the store. That `bowl` alone returns on the next
  // edit shows that the choice was kept elsewhere.
  expect(getChosenPhotos()).toEqual([]);
  await edit();
  await expect.element(edited).toHaveValue('Too salty, as I took');
  expect(getChosenPhotos()).toEqual([bowl]);
  // An edit with an empty text isn't kept. The next one starts again from the comment itself, with
  // its text and both photos.
  await edited.fill('');
  await leave();
  await edit();
  await expect.element(edited).toHaveValue('Too salty.');
  expect(getChosenPhotos()).toEqual(urls);
  await edited.fill('Too salty for me.');
  await page.getByRole('dialog').getByRole('button', { name: 'Send' }).click();
  // This is the sole mutation of the test, so leaving the unfinished edits has sent nothing.
  await expect.poll(() => changes).toEqual(['UpdateComment Too salty for me.']);
  await expect.element(edited).not.toBeInTheDocument();
  expect(getUnsentText({ recipeId: 'r', editedId: '7' })).toBeUndefined();
});

/**
 * Plays the app going to the background and returning. `visibilityState` is read-only, so its
 * getter is mocked while the events are dispatched. Listeners run synchronously, so a caller can
 * check their effect right away.
 */
function switchApps() {
  const seen = vi.spyOn(document, 'visibilityState', 'get');
  for (const state of ['hidden', 'visible'] as const) {
    seen.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  }
  seen.mockRestore();
}

/**
 * Opens a thread, and then a second copy of the comments page above the current one, as notifications do. Returns a
 * function that goes back.
 */
async function openOnceMore({ getRootScreens }: Awaited<ReturnType<typeof open>>) {
  for (const page of [{ name: 'Replies', params: { parentCommentId: '1' } }, comments]) {
    navigateToTarget(page);
    // Inside this loop `page` is the route, not the browser page. Each screen has to be on top
    // before the next one opens.
    await expect.poll(() => getRootScreens().at(-1)).toBe(page.name);
  }
  // Several matching fields would make `field()` ambiguous, so this waits until those of the
  // covered screens can't be found.
  await expect.poll(() => page.getByRole('textbox').elements()).toHaveLength(1);
  return async () => {
    // Goes back twice: from the second copy to the thread, and from there to the first copy.
    goBack();
    goBack();
    await expect.poll(getRootScreens).toEqual(['Main', 'Comments']);
  };
}

test('a text sent from a second copy of the page doesn’t reappear in the first one after switching apps', async () => {
  startService();
  const app = await open(comments);
  await field().fill('Half');
  const leave = await openOnceMore(app);
  await expect.element(field()).toHaveValue('Half');
  await send.click();
  await expect.element(field()).toHaveValue('');
  // Going to the background stores unfinished texts. The first copy had "Half" when it was
  // covered, and must not store it again after it was sent.
  switchApps();
  await leave();
  await expect.element(field()).toHaveValue('');
});

test('a text that was still being sent when the phone closed the app is back in its field', async () => {
  startService();
  holdRequests('StartCommentDraft');
  const app = await open(comments);
  await field().fill('So good');
  await send.click();
  // While a text is on its way it doesn't count as unsent, although it has to survive in storage
  // for the last check.
  expect(getUnsentText({ recipeId: 'r' })).toBeUndefined();
  // Sign in as another user and back. The texts are then read from the phone's storage, as after a restart.
  for (const user_id of ['ben', 'ann']) {
    app.dispatch(authActionCreators.setUser({ user_id }));
    getUnsentText({ recipeId: 'r' });
  }
  expect(getUnsentText({ recipeId: 'r' })?.message).toBe('So good');
});

// The text that arrives later is put at the end. If the refusal comes first, "So good" is stored
// and leaving adds "And cheap". If the user leaves first, "And cheap" is there already and the
// refusal adds "So good".
test.each([
  ['before', 'So good And cheap'],
  ['after', 'And cheap So good'],
])(
  'a text that fails to send %s the user leaves a second copy of the page is joined with the text in the first one',
  async (when, both) => {
    startService();
    const draft = holdRequests('StartCommentDraft');
    const app = await open(comments);
    await field().fill('So good');
    // Stores the text before it is sent. The second copy must still open empty, so sending has to
    // clear the stored text too.
    switchApps();
    await send.click();
    const leave = await openOnceMore(app);
    await expect.element(field()).toHaveValue('');
    await field().fill('And cheap');
    if (when === 'after') await leave();
    draft.refuse();
    // Fits both orders: the stored text is either "So good" alone or ends with it.
    await expect.poll(() => getUnsentText({ recipeId: 'r' })?.message).toMatch(/So good$/);
    if (when === 'before') await leave();
    await expect.element(field()).toHaveValue(both);
  },
);

test('a text that fails to send returns to the field that the user sees by then', async () => {
  startService();
  const draft = holdRequests('StartCommentDraft');
  const app = await open(comments);
  const leave = await openOnceMore(app);
  await field().fill('So good');
  await send.click();
  // The field that sent the text is gone before the refusal, so the text has to turn up in the
  // first copy.
  await leave();
  await expect.element(field()).toHaveValue('');
  draft.refuse();
  await expect.element(field()).toHaveValue('So good');
});

test('an unfinished text is stored when the app goes to the background or another page opens', async () => {
  startService();
  await open(comments);
  const getStoredText = () => getUnsentText({ recipeId: 'r' })?.message;
  await field().fill('Half');
  switchApps();
  // Checked without polling, because the text has to be stored while the event is handled; a phone
  // may stop the app soon after.
  expect(getStoredText()).toBe('Half');
  await field().fill('Half a thought');
  navigate('Replies', { parentCommentId: '1' });
  await expect.poll(getStoredText).toBe('Half a thought');
});

test('a comment is shown as being sent, and as sent only once the service has it', async () => {
  startService();
  const draft = holdRequests('StartCommentDraft');
  // This link wraps the one that holds the drafts, so the two steps of sending can be answered
  // separately.
  const publishing = holdRequests('UpdateComment');
  await open(comments);
  await field().fill('So good');
  const sending = page.getByRole('progressbar', { name: 'Sending' });
  await send.click();
  await expect.element(sending).toBeVisible();
  await expect.element(field()).toHaveFocus();
  // With the draft answered, the field empties and the progress indicator goes away, even though
  // the update is still held.
  draft.answer();
  await expect.element(field()).toHaveValue('');
  await expect.element(sending).not.toBeInTheDocument();

  await expect.poll(publishing.isPending).toBe(true);
  const sent = page.getByText('Comment sent');
  // Looks just once, at a moment when the update is known to wait. A retrying check could also
  // pass at a later time.
  expect(sent.elements()).toEqual([]);
  publishing.answer();
  await expect.element(sent).toBeInTheDocument();
});

test('only a press on the banner scrolls to new replies; later ones wait for the next press', async () => {
  await showThread();
  // Record the highlights as they appear, because they fade quickly in tests.
  const marked: (string | null | undefined)[] = [];
  const observer = new MutationObserver((changes) => {
    const added = changes.flatMap(({ addedNodes }) => [...addedNodes] as HTMLElement[]);
    for (const node of added) {
      // The highlight can be the added node or lie inside it. Text nodes have neither `dataset`
      // nor `querySelector`, hence the optional chaining.
      const mark = node.dataset?.testid ? node : node.querySelector?.('[data-testid=Highlight]');
      if (mark?.getAttribute('data-testid') === 'Highlight') marked.push(mark.parentElement?.textContent);
    }
  });
  observer.observe(document.body, { childList: true, subtree: true });
  // Disconnects the observer even if an expectation fails before the end.
  onTestFinished(() => observer.disconnect());
  // Adds a reply to what the service returns and refetches the thread, as no event announces new
  // replies here.
  function arrive(id: string, message: string) {
    replies = [...replies, comment(id, message, { parent_id: '1', displayType: 'REPLY' })];
    refetchActiveQuery(graphqlClient, 'GetCommentWithReplies');
  }
  // Used for both arrivals. The press resets the count, so the second reply is again announced as
  // 1 and not as 2.
  const banner = page.getByRole('button', { name: '1 New Reply' });

  arrive('5', 'With less wine.');
  await expect.element(page.getByRole('status').filter({ hasText: '1 New Reply' })).toBeInTheDocument();
  await banner.click();
  await expect.poll(() => marked).toEqual([expect.stringContaining('With less wine.')]);
  arrive('6', 'With more wine.');
  await expect.element(banner).toBeVisible();
  // The banner for the second reply is visible by now, and still no further highlight has
  // appeared.
  expect(marked).toHaveLength(1);
});

test('a photo that was removed from a failed comment isn’t added again', async () => {
  startService();
  storeFailedComment(comment('4', 'We left out the wine.', { media: media.slice(0, 1) }));
  const { dispatch, getState } = await open(comments);
  // An empty list creates an entry without photos for comment 4, the same state as after its one
  // photo was removed.
  dispatch(commentActionCreators.addCommentPhotos({ commentId: '4', urls: [] }));
  await page.getByRole('button', { name: /^Comment failed/ }).click();
  await expect.element(page.getByRole('button', { name: 'Delete', exact: true })).toBeVisible();
  // Opening the failed comment must respect the empty entry and not refill it from the comment's
  // `media`.
  expect(getState().Comment.uploadCommentPhotosState).toEqual({ 4: {} });
});

test('a comment that couldn’t be sent can be deleted', async () => {
  const changes = startService();
  storeFailedComment(comment('4', 'We left out the wine.', { user_id: 'ann', user_profile: ann }));
  await open(comments);
  await page.getByRole('button', { name: /^Comment failed/ }).click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  // Confirms the deletion. `exact` also compares case, which tells this button from the "Delete"
  // pressed before.
  await page.getByRole('button', { name: 'DELETE', exact: true }).click();
  await expect.element(page.getByText('We left out the wine.')).not.toBeInTheDocument();
  expect(changes).toEqual(['DeleteCommentDraft']);
});

test('a screen reader announces the number of stars of a comment', async () => {
  startService();
  await open(comments);
  await expect.element(page.getByRole('img', { name: '4 stars' })).toBeVisible();
});

test('the last thumbnail shows how many photos follow, and a press on it opens all of them', async () => {
  startService();
  await open(comments);
  // Comment 1 has five photos and room for three thumbnails. The third stands for photos 3, 4 and
  // 5, hence "3 more".
  const last = page.getByRole('button', { name: '3 more: Photo 3' });
  await expect.element(last).toBeVisible();
  // Check that swiping over the thumbnail still scrolls the page.
  for (let view: Element | null = last.element(); view; view = view.parentElement) {
    // One ancestor with `none` is enough to stop panning, so the loop climbs to the root.
    expect(getComputedStyle(view).touchAction).not.toBe('none');
  }
  await last.click();
  // The viewer opens at the pressed photo and counts all five, including those without a
  // thumbnail.
  await expect.element(page.getByRole('img', { name: 'Photo 3 of 5' })).toBeVisible();
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  await expect.element(page.getByRole('img', { name: 'Photo 3 of 5' })).not.toBeInTheDocument();
});

test('all comments load in a window with room for more than the first page', async () => {
  // Tall enough that the first ten comments don't fill the window, so the next page has to load
  // without any scrolling.
  await page.viewport(390, 3000);
  startService();
  const service = graphqlClient.link;
  // Without a cursor it returns comments 1 to 10, with "10" as the cursor and more to come. With
  // one it returns 11 and 12 and ends the list.
  const loadPage = ({ after }: Record<string, unknown>) => {
    const ids = after ? ['11', '12'] : Array.from({ length: 10 }, (_, index) => String(index + 1));
    const items = ids.map((id) => comment(id, `Comment ${id}`));
    const recipeComments = { ...pageOf('comments', items), after: ids.at(-1), has_more: !after };
    return of({ data: { recipeComments } });
  };
  graphqlClient.setLink(
    new ApolloLink((operation, forward) =>
      operation.operationName === 'GetRecipeComments'
        ? loadPage(operation.variables)
        : service.request(operation, forward),
    ),
  );
  await open(comments);
  await expect.element(page.getByText('Comment 12')).toBeVisible();
});

// The last column is the number of requests after one refetch: 1 if the service answered that the
// comment is gone, 2 if it answered with an error.
test.each([
  [
    'no longer has isn’t requested again',
    { data: { comment: null } },
    'This content is no longer available.',
    1,
  ],
  ['fails to load is requested again', { errors: [{ message: 'Later' }] }, 'Try Again', 2],
])('a thread whose comment the service %s', async (_, answer, text, times) => {
  startService();
  const service = graphqlClient.link;
  const loadThread = vi.fn(() => of(answer));
  graphqlClient.setLink(
    new ApolloLink((operation, forward) =>
      operation.operationName === 'GetCommentWithReplies'
        ? loadThread()
        : service.request(operation, forward),
    ),
  );
  await open({ name: 'Replies', params: { parentCommentId: '9', commentId: '10' } });
  await expect.element(page.getByText(text)).toBeVisible();
  // Refetch the thread, as the app does after an interrupted connection.
  refetchActiveQuery(graphqlClient, 'GetCommentWithReplies');
  // Leaves a frame for an unwanted request to go out before the calls are counted.
  await new Promise(requestAnimationFrame);
  expect(loadThread).toHaveBeenCalledTimes(times);
  await expect.element(page.getByText(text)).toBeVisible();
});

test('on a touch screen, the comment field has the focus again after the camera was closed', async () => {
  // Keeps the real function, because the mock below replaces it and still has to call it.
  const { matchMedia } = window;
  // The query `all` matches on any device, so the app takes the browser for a touch screen. Other
  // queries get their real result.
  vi.spyOn(window, 'matchMedia').mockImplementation((query) =>
    matchMedia(query === '(pointer: coarse)' ? 'all' : query),
  );
  startService();
  await open(comments);
  await page.getByRole('button', { name: 'Add photos' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.element(page.getByRole('textbox', { name: 'Add a comment' })).toHaveFocus();
});
