import type { OvenCookPayload } from './types';

interface PayloadQuestion {
  payload: OvenCookPayload;
  /** Of the probe that was chosen for the cook. */
  probeAddress: string | undefined;
}

/** A cook ends by its probe or by its times: the payload says only the one that counts. */
export function getToafCookingPayload({ payload, probeAddress }: PayloadQuestion): OvenCookPayload {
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
