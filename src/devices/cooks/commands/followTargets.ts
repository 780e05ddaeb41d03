import { call, delay, put, race, select, takeEvery } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { LINK_LIMIT_MS, waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { guarded } from '@/state/access/guarded';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';

/** Of a cook whose target is being changed. */
interface Change {
  /** The last target that the hub is known to have. */
  accepted: number | undefined;
  /** How many of its commands are on their way. */
  pending: number;
}

type Update = ReturnType<typeof deviceActionCreators.updateCook>;

/**
 * Shows the new target of a probe's cook at once, wherever the cook is shown, and the one that the hub has when it
 * refuses the new one or doesn't answer.
 */
export function* followTargets() {
  const changes = new Map<string, Change>();

  function* followTarget({ payload }: Update) {
    const { deviceId, requestId, sessionId = '', data } = payload;
    const target = data.target_temp;
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const isProbeCook = thermometerTypes.includes(process?.model_number ?? '');
    if (!process || !isProbeCook || !requestId || typeof target !== 'number') return;

    const show = (target_temp: number | undefined) =>
      put(processActionCreators.updateUniqueProcess({ sessionId, process: { target_temp } }));
    const change = changes.get(String(sessionId)) ?? { accepted: process.target_temp, pending: 0 };
    changes.set(String(sessionId), change);
    change.pending += 1;
    try {
      // From the start: a hub that is out of reach is known at once.
      const { outcome } = yield* race({
        outcome: waitForCommandResponse(requestId, deviceId),
        timeout: call(function* () {
          yield* show(target);
          yield* delay(LINK_LIMIT_MS);
        }),
      });
      if (outcome && !outcome.error) change.accepted = target;
      else {
        const current = yield* select(uniqueProcessSelector, { processId: sessionId });
        // A newer change, or what the hub has reported meanwhile, stays.
        if (current?.target_temp === target) yield* show(change.accepted);
      }
    } finally {
      change.pending -= 1;
      if (change.pending === 0) changes.delete(String(sessionId));
    }
  }

  yield* takeEvery(deviceActionCreators.updateCook, guarded('followTarget saga error: ', followTarget));
}
