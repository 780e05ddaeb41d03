/** What the appliance reports after an attempt to join a network. */
export interface WifiJoinOutcome {
  /** Code for why the appliance couldn't join the network. */
  reason?: number;
  /** Code for why the appliance is on the network, but not connected to the cloud. */
  cloudStatus?: number;
  /** Time from joining the network to reaching the cloud. */
  reachingSec?: number;
}

/** Results that can be planned for the appliance's next attempt to join a Wi-Fi network, whichever network that is. */
export const wifiJoinOutcomes = {
  silence: {},
  wrongPassword: { reason: 15 },
  notFound: { reason: 201 },
  noInternet: { cloudStatus: -23 },
  noCloud: { cloudStatus: 0 },
  refusedByCloud: { cloudStatus: -1 },
  late: { reachingSec: 20 },
} satisfies Record<string, WifiJoinOutcome>;

export const wifiJoinOutcomeNames = Object.keys(wifiJoinOutcomes) as (keyof typeof wifiJoinOutcomes)[];
