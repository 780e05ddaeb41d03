import { SPECIAL_EDITION_PROBE_VARIANTS } from '@/base/catalogue/probes';
import type { ProbeRecord } from '@/state/device/types';
import { getProbeAddress } from '@/state/process/probeCooks';
import type { CookProcess, SessionDetail } from '@/state/process/types';

type Processes = readonly CookProcess[];
type SessionDetails = Readonly<Record<string, SessionDetail>>;

/** The card of one probe. "full" is as wide as the hub's card, "compact" half as wide. */
export interface ProbeRowItem {
  probe: ProbeRecord;
  variant: 'full' | 'compact';
  session?: CookProcess;
}

/** One full card, or two compact ones. */
type ProbeCardRow = ProbeRowItem[];

/** Returns the cook that uses a probe, including an oven's cook. */
export const findProbeSession = ({ address }: ProbeRecord, processes: Processes): CookProcess | undefined =>
  address ? processes.find((process) => getProbeAddress(process) === address) : undefined;

/**
 * Whether the user hasn't read the summary of the probe's finished cook yet. Until then the probe keeps its wide card.
 */
const hasCookSummary = ({ address }: ProbeRecord, details: SessionDetails): boolean =>
  Object.values(details).some(
    ({ subDeviceId, showCookSummary }) => subDeviceId === address && showCookSummary === true,
  );

interface Arrangement {
  /** Probes, sorted by their number. */
  probes: readonly ProbeRecord[];
  uniqueProcesses: Processes;
  sessionDetails: SessionDetails;
  isApplianceConnected?: boolean;
}

/** Sorts probes for display: those in a cook first, unusable ones last. */
export function sortProbesForDisplay({
  probes,
  uniqueProcesses,
  sessionDetails,
  isApplianceConnected = true,
}: Arrangement): ProbeRecord[] {
  const rows = probes.map((probe) => {
    const isBusy = findProbeSession(probe, uniqueProcesses) || hasCookSummary(probe, sessionDetails);
    const isDocked = isApplianceConnected && probe.dock_number;
    const edition = SPECIAL_EDITION_PROBE_VARIANTS.indexOf(probe.model_variant ?? '');
    return {
      probe,
      // Sort criteria, the most important first. Lower values come first.
      ranks: [
        isBusy ? 0 : 1,
        probe.is_active || isDocked ? 0 : 1,
        edition < 0 ? SPECIAL_EDITION_PROBE_VARIANTS.length : edition,
        probe.number ?? 0,
      ],
    };
  });
  rows.sort((first, second) => compareRanks(first.ranks, second.ranks));
  return rows.map(({ probe }) => probe);
}

function compareRanks(first: readonly number[], second: readonly number[]): number {
  const differences = first.map((rank, index) => rank - (second[index] ?? 0));
  return differences.find((difference) => difference !== 0) ?? 0;
}

function isFullCardProbe(
  probe: ProbeRecord,
  { session, isBluetoothAvailable, sessionDetails }: FullCardData,
): boolean {
  if (session || hasCookSummary(probe, sessionDetails)) return true;
  const lacksBluetooth = !isBluetoothAvailable && !probe.dock_number && probe.is_active;
  return !!(lacksBluetooth || probe.is_overheat || probe.is_sensor_fail);
}

interface FullCardData {
  session: CookProcess | undefined;
  isBluetoothAvailable: boolean;
  sessionDetails: SessionDetails;
}

/** Puts two narrow cards in each row. If the number of probes is odd, the first one gets a wide card. */
function formatCompactProbes(probes: readonly ProbeRecord[]): ProbeCardRow[] {
  const isOdd = probes.length % 2 === 1;
  const rows: ProbeCardRow[] = probes.slice(0, Number(isOdd)).map((probe) => [{ probe, variant: 'full' }]);
  for (let index = Number(isOdd); index < probes.length; index += 2) {
    rows.push(probes.slice(index, index + 2).map((probe) => ({ probe, variant: 'compact' })));
  }
  return rows;
}

export function organizeProbesIntoRows(
  probes: readonly ProbeRecord[],
  uniqueProcesses: Processes,
  isBluetoothAvailable: boolean,
  sessionDetails: SessionDetails,
): ProbeCardRow[] {
  const rows: ProbeCardRow[] = [];
  let pending: ProbeRecord[] = [];
  const flush = () => {
    rows.push(...formatCompactProbes(pending));
    pending = [];
  };
  for (const probe of probes) {
    const session = findProbeSession(probe, uniqueProcesses);
    if (isFullCardProbe(probe, { session, isBluetoothAvailable, sessionDetails })) {
      flush();
      rows.push([{ probe, variant: 'full', ...(session && { session }) }]);
    } else {
      pending.push(probe);
    }
  }
  flush();
  return rows;
}
