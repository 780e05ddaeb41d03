import { takeEvery } from 'typed-redux-saga';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';

/** A family in which a cooker or an oven says this whenever the app asks it how it is, or nothing. */
export const answerQuestions = (report: DeviceRecord | undefined) =>
  function* appliance() {
    yield* takeEvery(deviceActionCreators.readAppliancePromise, (action) =>
      // biome-ignore lint/correctness/useYield: it answers at once
      implementPromiseAction(action, function* () {
        return report;
      }),
    );
  };
