/** Battery percent at or below which a battery counts as low. */
export const LOW_BATTERY_THRESHOLD = 5;

/**
 * Maximum number of probes registered with a hub. The second limit is for firmware without the feature "probe_limit".
 */
export const REGISTER_PROBE_LIMIT = 8;
export const LEGACY_REGISTER_PROBE_LIMIT = 4;

/** Parts of a probe's variant that show its generation. */
export const PROBE_V3_INFIX = '-PRC-';
export const PROBE_V4_INFIX = '-PRD-';

/** Codes for how a probe's number is printed on it. */
export const DecalTypeEnum = { LargeWhiteFont: 1 } as const;

/** Types of probes. `MeasurementMark` has marks that show how deep the probe is in the food. */
export const ProbeTypeEnum = { MeasurementMark: 1 } as const;

export function isV3Probe(modelVariant: string | undefined): boolean {
  return !!modelVariant?.includes(PROBE_V3_INFIX);
}

export function isV4Probe(modelVariant: string | undefined): boolean {
  return !!modelVariant?.includes(PROBE_V4_INFIX);
}

export function isLatestGenProbe(modelVariant: string | undefined): boolean {
  return isV3Probe(modelVariant) || isV4Probe(modelVariant);
}

/** Variants of the anniversary edition. Their cooks end with special confetti. */
export const SPECIAL_EDITION_PROBE_VARIANTS: readonly string[] = [
  'TV12-PRC-00-B',
  'TV12-PRC-02-R',
  'TV12-PRC-05-W',
];

export const isSpecialEditionProbe = (modelVariant: string | undefined): boolean =>
  SPECIAL_EDITION_PROBE_VARIANTS.includes(modelVariant ?? '');

/** Returns the colour token for the number on a probe. */
export function getProbeFontColor(modelVariant = '') {
  if (modelVariant.includes('GR')) return 'surfaceV3Probe1B';
  return modelVariant.includes('05-W') ? 'surfaceV250Probe0' : 'surfaceSecondary';
}

export interface ProbeAppearance {
  modelVariant: string | undefined;
  probeNumber: number | undefined;
  decalType: number | undefined;
}

/** Returns the variant whose icon and pictures are shown for a probe. */
export function getProbeVariantForAssets({ modelVariant, probeNumber, decalType }: ProbeAppearance): string {
  // The hub hasn't reported the variant yet. Show number 4 as a probe of the latest generation, because no other has
  // this number.
  if (!modelVariant && probeNumber === 4) return 'TV12-PRC-04';
  const number = probeNumber === 2 || probeNumber === 3 ? probeNumber : 1;
  if (decalType === DecalTypeEnum.LargeWhiteFont && !isLatestGenProbe(modelVariant)) {
    return `TV12-QPR-0${number}`;
  }
  return modelVariant || `TV12-PR-0${number}`;
}

/** Icon name and colour token of each probe, keyed by its variant. */
const probeIcons = {
  'TV12-PR-01': { name: 'probe1Circle', color: 'surfaceV1Probe' },
  'TV12-PR-02': { name: 'probe2Circle', color: 'surfaceV1Probe2' },
  'TV12-PR-03': { name: 'probe3Circle', color: 'surfaceV1Probe3' },
  'TV12-QPR-01': { name: 'probe1', color: 'surfaceSecondary' },
  'TV12-QPR-02': { name: 'probe2', color: 'surfaceSecondary' },
  'TV12-QPR-03': { name: 'probe3', color: 'surfaceSecondary' },
  'TV12-PRC-01': { name: 'probe1', color: 'surfaceSecondary' },
  'TV12-PRD-01': { name: 'probe1', color: 'surfaceSecondary' },
  'TV12-PRC-02': { name: 'probe2', color: 'surfaceV3Probe2' },
  'TV12-PRC-02-GR': { name: 'probe2', color: 'surfaceV3Probe2' },
  'TV12-PRD-02': { name: 'probe2', color: 'surfaceV3Probe2' },
  'TV12-PRC-03': { name: 'probe3', color: 'surfaceV3Probe' },
  'TV12-PRD-03': { name: 'probe3', color: 'surfaceV3Probe' },
  'TV12-PRC-04': { name: 'probe4', color: 'surfaceV3Probe4' },
  'TV12-PRD-04': { name: 'probe4', color: 'surfaceV3Probe4' },
  'TV12-PRC-01-C446': { name: 'probe1', color: 'surfaceV3Probe1B' },
  'TV12-PRD-01-C446': { name: 'probe1', color: 'surfaceV3Probe1B' },
  'TV12-PRC-01-CCG1': { name: 'probe1', color: 'surfaceV3Probe1C' },
  'TV12-PRC-01-CCG1-GR': { name: 'probe1', color: 'surfaceV3Probe1C' },
  'TV12-PRD-01-CCG1': { name: 'probe1', color: 'surfaceV3Probe1C' },
  'TV12-PRC-00-B': { name: 'probe0', color: 'surfaceV250Probe0' },
  'TV12-PRC-02-R': { name: 'probe2', color: 'surfaceV250Probe2' },
  'TV12-PRC-05-W': { name: 'probe5', color: 'surfaceSecondary' },
} as const;

const unknownProbeIcon = { name: 'placeholder', color: 'surfaceSecondary' } as const;
type ProbeIcon = (typeof probeIcons)[keyof typeof probeIcons] | typeof unknownProbeIcon;

export function getProbeIcon(appearance: ProbeAppearance): ProbeIcon {
  const icons: Record<string, ProbeIcon | undefined> = probeIcons;
  return icons[getProbeVariantForAssets(appearance)] ?? unknownProbeIcon;
}

interface BatteryState {
  batteryLevel: number | undefined;
  charging: boolean;
}

function getBatteryStep(level: number | undefined) {
  if (level === undefined || level > 75) return 'battery100';
  if (level >= 0 && level <= LOW_BATTERY_THRESHOLD) return 'batteryLow';
  if (level <= 25) return 'battery25';
  return level <= 50 ? 'battery50' : 'battery75';
}

export function getBatteryIcon({ batteryLevel, charging }: BatteryState) {
  const name = getBatteryStep(batteryLevel);
  return { name: charging ? (`${name}Charging` as const) : name } as const;
}
