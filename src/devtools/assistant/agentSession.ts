import { randomUuid } from '@/base/randomIds';
import { storage } from '@/platform/keyValue';

const KEY = 'recipe_agent_session';
const OWNER_KEY = 'recipe_agent_session_user';

/** The id of the conversation that goes on. Somebody else on this phone begins a new one. */
export const agentSession = {
  open(userId: string): string {
    const isOwn = (storage.getString(OWNER_KEY) ?? userId) === userId;
    return (isOwn ? storage.getString(KEY) : undefined) ?? randomUuid();
  },
  keep(sessionId: string, userId: string) {
    storage.set(KEY, sessionId);
    storage.set(OWNER_KEY, userId);
  },
};
