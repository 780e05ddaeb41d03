import { take } from 'typed-redux-saga';
import { removeUtmTags, setUtmTags } from '@/platform/analytics';
import { appActionCreators } from '@/state/app/actions';

export const clearCampaign = () => removeUtmTags();

/**
 * Stores the marketing campaign of a link for the analytics. First waits until the last session's campaign was cleared,
 * which happens at the first cloud connection.
 */
export function* applyCampaign({ payload }: ReturnType<typeof appActionCreators.setUtmTags>) {
  yield* take(appActionCreators.removeUtmTags);
  setUtmTags(payload);
}
