import { useEffect, useReducer, useRef, useState } from 'react';
import { config } from '@/base/config';
import { systemLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { agentSession } from './agentSession';
import { type ConversationAction, conversationReducer, newConversation } from './conversation';
import { getEndpointUrl, invokeAgent } from './invokeAgent';

/**
 * Returns a user's conversation with the assistant, and functions that continue or clear it. The messages are lost when
 * the screen closes, but the conversation's id is kept, so the assistant can continue it.
 */
export function useConversation(userId: string, onMessage: () => void) {
  const [sessionId, setSessionId] = useState(() => agentSession.open(userId));
  const [conversation, dispatch] = useReducer(conversationReducer, newConversation);
  /** Controller that can cancel the current answer. Undefined if the assistant isn't answering. */
  const exchange = useRef<AbortController>(undefined);

  useEffect(() => agentSession.store(sessionId, userId), [sessionId, userId]);
  useEffect(() => () => exchange.current?.abort(), []);

  async function send(prompt: string) {
    if (exchange.current) return;
    const own = new AbortController();
    exchange.current = own;
    const dispatchUnlessAborted = (action: ConversationAction) => {
      if (own.signal.aborted) return;
      dispatch(action);
      if (action.type !== 'received' || action.event.type !== 'transcript') onMessage();
    };
    dispatchUnlessAborted({ type: 'sent', prompt, id: randomUuid() });
    const fail = ({ message }: Error) => dispatchUnlessAborted({ type: 'failed', message, id: randomUuid() });
    try {
      await invokeAgent(
        {
          endpointUrl: getEndpointUrl(config.RECIPE_AGENT_RUNTIME_ARN, config.RECIPE_AGENT_ORIGIN),
          sessionId,
          userId,
        },
        prompt,
        (event) => dispatchUnlessAborted({ type: 'received', event, id: randomUuid(), now: Date.now() }),
        fail,
        own.signal,
      );
    } catch (error) {
      systemLog.error('No token for the recipe assistant:', error);
      fail(new Error('Your sign-in could not be checked. Try again'));
    }
    exchange.current = undefined;
    if (!own.signal.aborted) dispatch({ type: 'ended', now: Date.now() });
  }

  const renewSession = () => setSessionId(randomUuid());
  function clear() {
    dispatch({ type: 'cleared' });
    renewSession();
  }
  return { ...conversation, sessionId, setSessionId, renewSession, send, clear };
}
