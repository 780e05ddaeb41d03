import type { OvenCookPayload } from './types';

interface PayloadParams {
  payload: OvenCookPayload;
  /** Address of the probe that was chosen for the cook. */
  probeAddress: string | undefined;
}

/**
 * Returns the payload that starts a cook. Either a probe or the cooking times end a cook, so the payload contains only
 * one of them.
 */
export function getToafCookingPayload({ payload, probeAddress }: PayloadParams): OvenCookPayload {
  const { probe, cooking_methods: methods, ...rest } = payload;
  if (probeAddress && probe) {
    return {
      ...rest,
      cooking_methods: methods.map(({ cooking_time: _, ...method }) => method),
      probe: { ...probe, probe_address: probeAddress },
    };
  }
  return { ...rest, cooking_methods: methods.map(({ transition_temp: _, ...method }) => method) };
}
