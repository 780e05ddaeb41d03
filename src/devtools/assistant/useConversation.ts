import { useEffect, useReducer, useRef, useState } from 'react';
import { config } from '@/base/config';
import { systemLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { agentSession } from './agentSession';
import { type ConversationChange, converse, newConversation } from './conversation';
import { getEndpointUrl, invokeAgent } from './invokeAgent';

/** The conversation of one person with the assistant. It ends with the screen, but the assistant knows its id again. */
export function useConversation(userId: string, onNews: () => void) {
  const [sessionId, setSessionId] = useState(() => agentSession.open(userId));
  const [conversation, change] = useReducer(converse, newConversation);
  /** The answer that is on its way. */
  const exchange = useRef<AbortController>(undefined);

  useEffect(() => agentSession.keep(sessionId, userId), [sessionId, userId]);
  useEffect(() => () => exchange.current?.abort(), []);

  async function send(prompt: string) {
    if (exchange.current) return;
    const own = new AbortController();
    exchange.current = own;
    const tell = (news: ConversationChange) => {
      if (own.signal.aborted) return;
      change(news);
      if (news.type !== 'heard' || news.event.type !== 'transcript') onNews();
    };
    tell({ type: 'sent', prompt, id: randomUuid() });
    const fail = ({ message }: Error) => tell({ type: 'failed', message, id: randomUuid() });
    try {
      await invokeAgent(
        {
          endpointUrl: getEndpointUrl(config.RECIPE_AGENT_RUNTIME_ARN, config.RECIPE_AGENT_ORIGIN),
          sessionId,
          userId,
        },
        prompt,
        (event) => tell({ type: 'heard', event, id: randomUuid(), now: Date.now() }),
        fail,
        own.signal,
      );
    } catch (error) {
      systemLog.error('No token for the recipe assistant:', error);
      fail(new Error('Your sign-in could not be checked. Try again'));
    }
    exchange.current = undefined;
    if (!own.signal.aborted) change({ type: 'ended', now: Date.now() });
  }

  const renewSession = () => setSessionId(randomUuid());
  function clear() {
    change({ type: 'cleared' });
    renewSession();
  }
  return { ...conversation, sessionId, setSessionId, renewSession, send, clear };
}
