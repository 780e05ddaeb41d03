/*
 * Holds the state of a chat with the assistant and computes the next state from each change. An
 * answer runs from 'sent' through any number of 'received' changes to 'ended'; in between,
 * `progressId` and `transcript` link its events to each other. Progress events gather in one
 * message, a transcript waits for the recipes that follow it, and recipes and texts become
 * messages of their own. Nothing is modified in place, and ids and times come from the caller, so
 * the reducer stays pure.
 */
import { sampleAgentRecipe } from './sampleAgentRecipe';
import type { AgentChatMessage, AgentStreamEvent } from './types';

interface Conversation {
  messages: readonly AgentChatMessage[];
  isSending: boolean;
  /** Id of the message that collects the progress steps of the current answer. */
  progressId?: string;
  /** Latest transcript in the current answer. */
  transcript: string;
}

/**
 * `JSON.stringify(undefined)` returns undefined, not a text. A recipe event without data is
 * therefore written as "null".
 */
const writeRecipe = (document: unknown) => JSON.stringify(document ?? null, null, 2);

const sampleMessage: AgentChatMessage = {
  id: 'sample-recipe',
  role: 'agent',
  type: 'recipe',
  content: writeRecipe(sampleAgentRecipe),
  transcriptContent: '',
};

export const newConversation: Conversation = { messages: [sampleMessage], isSending: false, transcript: '' };

/** Changes to the conversation. `id` is for the message that the change may add. `now` is the current time in ms. */
export type ConversationAction =
  | { type: 'sent'; prompt: string; id: string }
  | { type: 'received'; event: AgentStreamEvent; id: string; now: number }
  | { type: 'failed'; message: string; id: string }
  | { type: 'ended'; now: number }
  | { type: 'cleared' };

const add = (conversation: Conversation, message: AgentChatMessage): Conversation => ({
  ...conversation,
  messages: [...conversation.messages, message],
});

/**
 * Returns the whole list with only the progress message replaced. Without a `progressId` no id
 * matches, so an answer that had no progress passes through unchanged.
 */
const changeProgress = (
  { messages, progressId }: Conversation,
  change: (message: AgentChatMessage) => Partial<AgentChatMessage>,
) => messages.map((message) => (message.id === progressId ? { ...message, ...change(message) } : message));

function addStreamEvent(
  conversation: Conversation,
  event: AgentStreamEvent,
  id: string,
  now: number,
): Conversation {
  const message = { id, role: 'agent' } as const;
  switch (event.type) {
    case 'progress': {
      const step = { label: event.step, startedAt: now };
      // The first progress event of an answer creates the message and remembers its id. Later ones
      // extend that message, and the `id` passed along with them goes unused.
      if (conversation.progressId) {
        const messages = changeProgress(conversation, ({ progressSteps = [] }) => ({
          content: event.step,
          progressSteps: [...progressSteps, step],
        }));
        return { ...conversation, messages };
      }
      const progress = { progressSteps: [step], progressStartedAt: now };
      return {
        ...add(conversation, { ...message, type: 'progress', content: event.step, ...progress }),
        progressId: id,
      };
    }
    case 'transcript':
      // Adds no message. The text is copied into the recipes that arrive after it in the same
      // answer; a later transcript replaces it.
      return { ...conversation, transcript: event.text };
    case 'recipe': {
      const { transcript } = conversation;
      const content = writeRecipe(event.data);
      return add(conversation, { ...message, type: 'recipe', content, transcriptContent: transcript });
    }
    case 'message':
      return add(conversation, { ...message, type: 'text', content: event.content });
  }
}

/**
 * Returns the conversation after a change.
 * Clearing doesn't cancel the current answer. The rest of it is added to the cleared conversation.
 */
export function conversationReducer(conversation: Conversation, change: ConversationAction): Conversation {
  switch (change.type) {
    case 'sent': {
      const message = { id: change.id, role: 'user', type: 'text', content: change.prompt } as const;
      // Forgetting the old progress message makes the new answer start its own box instead of
      // extending the previous one.
      return { ...add(conversation, message), isSending: true, progressId: undefined };
    }
    case 'received':
      return addStreamEvent(conversation, change.event, change.id, change.now);
    // Leaves `isSending` and the progress message as they are. Only 'ended' finishes them, so it
    // has to follow a failure too.
    case 'failed': {
      const content = `Error: ${change.message}`;
      return add(conversation, { id: change.id, role: 'agent', type: 'text', content });
    }
    case 'ended': {
      const messages = changeProgress(conversation, () => ({ progressCompletedAt: change.now }));
      // Built without spreading the old state, which drops `progressId`. The emptied transcript
      // can't reach recipes of a later answer.
      return { messages, isSending: false, transcript: '' };
    }
    case 'cleared':
      // The running answer still blocks sending until 'ended'. Its progress message is gone, so
      // its next progress event creates a new one.
      return { ...newConversation, isSending: conversation.isSending };
  }
}
