import type { Saga } from 'redux-saga';
import { appSystemSaga } from '@/app/workers/appSystemSaga';

/** The root generator of every worker family, in the order in which they start. */
export const families: Record<string, Saga> = { appSystemSaga };
