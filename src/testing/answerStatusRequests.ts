import { takeEvery } from 'typed-redux-saga';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';

/**
 * Returns a saga that answers each status request to a cooker or an oven with this report. Without a report the
 * appliance doesn't respond.
 */
export const answerStatusRequests = (report: DeviceRecord | undefined) =>
  function* appliance() {
    yield* takeEvery(deviceActionCreators.readAppliancePromise, (action) =>
      // biome-ignore lint/correctness/useYield: the appliance responds at once
      implementPromiseAction(action, function* () {
        return report;
      }),
    );
  };
