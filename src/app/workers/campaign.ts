import { take } from 'typed-redux-saga';
import { removeUtmTags, setUtmTags } from '@/platform/analytics';
import { appActionCreators } from '@/state/app/actions';

export const clearCampaign = () => removeUtmTags();

/** The first cloud connection clears the last session's campaign, so new tags wait until that is over. */
export function* applyCampaign({ payload }: ReturnType<typeof appActionCreators.setUtmTags>) {
  yield* take(appActionCreators.removeUtmTags);
  setUtmTags(payload);
}
