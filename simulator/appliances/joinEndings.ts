/** By which the appliance and its network say how it went. */
export interface JoinEnding {
  /** Why it doesn't come onto the network. */
  reason?: number;
  /** It is on the network, and reaches the cloud no further than this. */
  cloudStatus?: number;
  /** From the network to the cloud it takes so long. */
  reachingSec?: number;
}

/** How the next attempt to join a Wi-Fi can end, whichever network it is. */
export const joinEndings = {
  silence: {},
  wrongPassword: { reason: 15 },
  notFound: { reason: 201 },
  noInternet: { cloudStatus: -23 },
  noCloud: { cloudStatus: 0 },
  refusedByCloud: { cloudStatus: -1 },
  late: { reachingSec: 20 },
} satisfies Record<string, JoinEnding>;

export const joinEndingNames = Object.keys(joinEndings) as (keyof typeof joinEndings)[];
