/*
 * Tests the assistant in a browser, from typing a prompt to saving a recipe, with a faked answer
 * stream. Before each test, `fetch` is replaced for the assistant's address, and the request made
 * there fills the shared `answer`. A test therefore has to send a prompt first, then push events
 * through `answer` and end it. Single messages and outputs are also rendered on their own, and the
 * last group compares gallery views in French.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { SCREENS } from '@/navigation/screens';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { selectCustomRecipes } from '@/state/guidedCookingV2/selectors';
import { pressTwice } from '@/testing/doublePresses';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { agentSession } from './agentSession';
import { ChatMessage } from './ChatMessage';
import { newConversation } from './conversation';
import { NodeOutputs } from './NodeOutputs';
import type { AgentChatMessage, AgentStreamEvent } from './types';

// The exports aren't used here. The awaits make both screen modules finish loading before the
// tests below are registered.
await import('./RecipeAgentScreen');
await import('@/cooking/documents/list/GuidedCookingV2RecipeListScreen');

/** The assistant's current answer. The test sends its events and ends it. */
let answer: {
  /**
   * Replaced by each new request to the assistant, so after a second prompt these members belong
   * to the second answer. Keep a copy of a value that is needed for comparison later.
   */
  prompt: string;
  sessionId: string;
  sendEvent: (event: AgentStreamEvent) => void;
  end: () => void;
};
beforeEach(() => {
  // Taken before the spy is installed. Reading `window.fetch` inside the fake would return the
  // fake itself, and requests to other addresses would call it without end.
  const request = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (address, options) => {
    if (!String(address).includes('/invocations')) return request(address, options);
    // Passes through what is written to it, so bytes written by the test come out of the
    // response's body.
    const { writable, readable } = new TransformStream<Uint8Array>();
    const writer = writable.getWriter();
    answer = {
      prompt: JSON.parse(String(options?.body)).prompt,
      sessionId: new Headers(options?.headers).get('X-Amzn-Bedrock-AgentCore-Runtime-Session-Id') ?? '',
      // The line break matters: `parseSseChunk` holds back a line until its end has arrived. The
      // write isn't awaited, because its promise may stay pending until the app reads from the
      // stream.
      sendEvent: (event) => void writer.write(new TextEncoder().encode(`data: ${JSON.stringify(event)}\n`)),
      end: () => void writer.close(),
    };
    // Returned while the stream is still empty and open. The app thus sees the events one by one,
    // not as a finished body.
    return new Response(readable);
  });
  // Vitest runs a function returned from `beforeEach` after the test, which puts the real `fetch`
  // back.
  return () => vi.restoreAllMocks();
});

/**
 * A locator searches only when it is used, so these two can be created before a screen is
 * rendered.
 */
const field = page.getByRole('textbox', { name: 'Ask the agent...' });
const send = page.getByRole('button', { name: 'Send' });

/**
 * The token expires an hour from now (3,600,000 ms), long after a test has ended.
 */
const signIn = (user_id: string) => ({ user_id, token: `of ${user_id}`, expires_at: Date.now() + 3_600_000 });

/**
 * The recipe list lies below the assistant in the navigation stack, so that the app has a screen
 * to return to after saving.
 */
const openAssistant = (user_id = 'ann') =>
  renderApp({
    routes: [{ name: SCREENS.GUIDED_COOKING_V2_RECIPE_LIST }, { name: SCREENS.RECIPE_AGENT }],
    state: { Auth: { user: signIn(user_id) } },
  });

async function sendPrompt(prompt: string) {
  await field.fill(prompt);
  await send.click();
}

test('progress, answers and recipes are shown as they arrive, and a recipe is saved once', async () => {
  const app = await openAssistant();
  // The blanks around the prompt must be removed before it is sent.
  await sendPrompt('  Soup  ');
  expect(answer.prompt).toBe('Soup');
  await expect.element(page.getByLabelText('Waiting for an answer')).toBeVisible();
  answer.sendEvent({ type: 'progress', step: 'Reading' });
  answer.sendEvent({ type: 'progress', step: 'Writing' });
  // The header carries the label of the newest step, so the button is found by "Writing". Pressing
  // it opens the box, and only then is the earlier step "Reading" on the screen.
  await page.getByRole('button', { name: 'Writing' }).click();
  await expect.element(page.getByText('Reading')).toBeVisible();
  await expect.element(page.getByLabelText('Waiting for an answer')).not.toBeInTheDocument();
  // No second prompt can be typed while the answer is still open.
  await expect.element(field).toHaveAttribute('readonly');

  const soup = { name: 'Onion Soup', 'torvel:instructions': [{ section: 'Cook', steps: ['Cook it'] }] };
  // `extractor_output` is sent along with the recipe but is not part of `soup`. The comparison
  // with the saved recipes below fails if it gets stored.
  answer.sendEvent({ type: 'recipe', data: { ...soup, extractor_output: { raw: 'notes' } } });
  answer.end();
  await expect.element(page.getByRole('button', { name: 'Done' })).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Onion Soup' })).toBeVisible();
  // The sample recipe of a new conversation comes first and has a card too, so the last button
  // belongs to the soup. Two quick presses must leave one saved recipe and close the assistant
  // once.
  await pressTwice(page.getByRole('button', { name: 'Save Recipe' }).last());
  await vi.waitFor(() => expect(app.getRootScreens()).toEqual([SCREENS.GUIDED_COOKING_V2_RECIPE_LIST]));
  const savedRecipes = selectCustomRecipes(getStore().getState());
  expect(Object.values(savedRecipes).map(({ recipe }) => recipe)).toEqual([soup]);
  await expect.element(page.getByText('1 steps • N/A')).toBeVisible();
  (page.getByRole('button', { name: 'Delete Onion Soup' }).element() as HTMLElement).click();
  await expect.element(page.getByText('Your Recipes')).not.toBeInTheDocument();
});

test('the conversation continues after a restart, but another user starts a new one', async () => {
  const id = '6c1f5a3e-8c1d-4f0a-9a51-4a3a3f0f7c22';
  // Has to happen before the screen opens, because the test expects the first prompt to carry this
  // stored id.
  agentSession.store(id, 'ann');
  const { dispatch } = await openAssistant('ann');
  await sendPrompt('Hello');
  expect(answer.sessionId).toBe(id);
  dispatch(authActionCreators.setUser(signIn('bob')));
  await expect.element(page.getByText('Hello')).not.toBeInTheDocument();
  // Finish the answer to Ann's question. It must not be shown to Bob.
  answer.sendEvent({ type: 'message', content: 'Hello Ann' });
  answer.end();
  // From here on, `answer` is the one to the second user's prompt, and its id must differ from the
  // first user's.
  await sendPrompt('Good evening');
  expect(answer.sessionId).not.toBe(id);
  await expect.element(page.getByText('Hello Ann')).not.toBeInTheDocument();

  // Copied before clearing, to check that the id of the cleared conversation is not handed out
  // again.
  const { sessionId } = answer;
  await page.getByRole('button', { name: 'Clear the conversation' }).click();
  await expect.element(page.getByText('Good evening')).not.toBeInTheDocument();
  expect(agentSession.open('bob')).not.toBe(sessionId);
});

// The first content can't be parsed and is expected to appear as plain text. The second parses,
// but has a number as its name, a text as its tips and a number as its keywords; the tip must
// still appear.
test.each([
  ['invalid JSON', 'Sorry', 'Sorry'],
  ['values of the wrong types', JSON.stringify({ name: 7, 'torvel:tips': 'Stir', keywords: 3 }), 'Stir'],
])('a recipe with %s is still shown', async (_, content, text) => {
  renderView(<ChatMessage {...({ role: 'agent', type: 'recipe', content } as const)} />);
  await expect.element(page.getByText(text)).toBeVisible();
});

test('a long output is shown to its end', async () => {
  // 2000 times 5 characters plus "end" makes 10,003. The check reads the text content of the whole
  // page, which joins text that is spread over several elements.
  const output = `${'word '.repeat(2000)}end`;
  renderView(<NodeOutputs outputs={{ transcript: '', extractor: output, inferrer: '' }} />);
  await page.getByRole('button', { name: 'Node Outputs' }).click();
  await expect.poll(() => document.body.textContent).toContain('word end');
});

/**
 * The times are fixed numbers, so the finished progress box reads "1m 30s" in each run and the
 * gallery image stays the same.
 */
const messages: readonly AgentChatMessage[] = [
  { id: 'prompt', role: 'user', type: 'text', content: 'Un cari de lentilles pour quatre personnes' },
  {
    id: 'progress',
    role: 'agent',
    type: 'progress',
    content: '',
    progressSteps: [{ label: 'Lecture de la demande', startedAt: 0 }],
    progressStartedAt: 0,
    progressCompletedAt: 90_000,
  },
  ...newConversation.messages,
];
test('a recipe without steps can be deleted, but not opened', async () => {
  await renderApp({
    routes: [{ name: SCREENS.GUIDED_COOKING_V2_RECIPE_LIST }],
    state: {
      Auth: { user: signIn('ann') },
      GuidedCookingV2: { customRecipes: { idea: { recipe: { name: 'Idea' }, createdAt: 1, updatedAt: 1 } } },
    },
  });
  await expect.element(page.getByText('0 steps • N/A')).toBeVisible();
  // The name must start with "Idea". Without the `^`, the button "Delete Idea" would match as
  // well. The line before waits for the card, so an empty result doesn't just mean that nothing is
  // rendered yet.
  expect(page.getByRole('button', { name: /^Idea/ }).elements()).toEqual([]);
  (page.getByRole('button', { name: 'Delete Idea' }).element() as HTMLElement).click();
  await expect.poll(() => selectCustomRecipes(getStore().getState())).toEqual({});
});

// French applies only to this group. The screens tested above exist only in English.
describe('in French', () => {
  testGallery({
    name: 'assistant',
    views: {
      chat: (
        <GalleryPage>
          {messages.map(({ id, ...message }) => (
            <ChatMessage key={id} {...message} onSaveRecipe={() => undefined} />
          ))}
        </GalleryPage>
      ),
    },
    // Opens the progress box and the node outputs, which are closed at first, so that their
    // contents are in the picture.
    async prepare() {
      await page.getByRole('button', { name: 'Terminé' }).click();
      await page.getByRole('button', { name: 'Résultats par étape' }).click();
    },
  });
  testGallery({
    name: 'assistant',
    views: { screen: () => renderApp({ routes: [{ name: SCREENS.RECIPE_AGENT }] }) },
    async prepare() {
      await page.getByRole('button', { name: '▼ Session' }).click();
      await field.fill('Un cari');
    },
  });
});
