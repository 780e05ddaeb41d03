import { SPECIAL_EDITION_PROBE_VARIANTS } from '@/base/catalogue/probes';
import type { ProbeRecord } from '@/state/device/types';
import { getProbeAddress } from '@/state/process/probeCooks';
import type { CookProcess, SessionDetail } from '@/state/process/types';

type Processes = readonly CookProcess[];
type SessionDetails = Readonly<Record<string, SessionDetail>>;

/** A probe's card: as wide as the hub's, or half of it. */
export interface ProbeRowItem {
  probe: ProbeRecord;
  variant: 'full' | 'compact';
  /** The probe's cook. */
  session?: CookProcess;
}

/** One full card, or two compact ones. */
type ProbeCardRow = ProbeRowItem[];

/** The cook that a probe belongs to, also when an oven cooks by it. */
export const findProbeSession = ({ address }: ProbeRecord, processes: Processes): CookProcess | undefined =>
  address ? processes.find((process) => getProbeAddress(process) === address) : undefined;

/** A cook that is over keeps its probe's card until the summary has been seen. */
const hasCookSummary = ({ address }: ProbeRecord, details: SessionDetails): boolean =>
  Object.values(details).some(
    ({ subDeviceId, showCookSummary }) => subDeviceId === address && showCookSummary === true,
  );

interface Arrangement {
  /** By number. */
  probes: readonly ProbeRecord[];
  uniqueProcesses: Processes;
  sessionDetails: SessionDetails;
  isApplianceConnected?: boolean;
}

/** Cooks first, what can't be used last. */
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
      // The lower comes first.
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

/** A probe with much to say, or with trouble, gets a wide card. */
function isFullCardProbe(
  probe: ProbeRecord,
  { session, isBluetoothAvailable, sessionDetails }: FullCardFacts,
): boolean {
  if (session || hasCookSummary(probe, sessionDetails)) return true;
  const lacksBluetooth = !isBluetoothAvailable && !probe.dock_number && probe.is_active;
  return !!(lacksBluetooth || probe.is_overheat || probe.is_sensor_fail);
}

interface FullCardFacts {
  session: CookProcess | undefined;
  isBluetoothAvailable: boolean;
  sessionDetails: SessionDetails;
}

/** Two to a row; the first of an odd number has its row for itself. */
function formatCompactProbes(probes: readonly ProbeRecord[]): ProbeCardRow[] {
  const isOdd = probes.length % 2 === 1;
  const rows: ProbeCardRow[] = probes.slice(0, Number(isOdd)).map((probe) => [{ probe, variant: 'full' }]);
  for (let index = Number(isOdd); index < probes.length; index += 2) {
    rows.push(probes.slice(index, index + 2).map((probe) => ({ probe, variant: 'compact' })));
  }
  return rows;
}

/** Packs a hub's probes, which are in the order of their display. */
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
