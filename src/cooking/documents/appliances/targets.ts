import type { ProbeParameters } from '@/state/guidedCookingV2/document';

/** In °F; 0 when the recipe names none. */
export const readTargets = ({
  target_temp,
  target_temp_f = target_temp ?? 0,
  remove_temp,
  remove_temp_f = remove_temp ?? 0,
}: Partial<ProbeParameters> = {}) => ({ targetTempF: target_temp_f, removeTempF: remove_temp_f });
