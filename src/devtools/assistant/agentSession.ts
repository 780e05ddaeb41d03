import { randomUuid } from '@/base/randomIds';
import { storage } from '@/platform/keyValue';

const KEY = 'recipe_agent_session';
const OWNER_KEY = 'recipe_agent_session_user';

/** Stored id of the user's conversation with the assistant. Another user of the phone gets a new id. */
export const agentSession = {
  open(userId: string): string {
    const isOwn = (storage.getString(OWNER_KEY) ?? userId) === userId;
    return (isOwn ? storage.getString(KEY) : undefined) ?? randomUuid();
  },
  store(sessionId: string, userId: string) {
    storage.set(KEY, sessionId);
    storage.set(OWNER_KEY, userId);
  },
};
