export interface NetworkStatus {
  type: 'none' | 'unknown' | 'cellular' | 'wifi' | 'bluetooth' | 'ethernet' | 'wimax' | 'vpn' | 'other';
  /** Null while it is not yet known. */
  isInternetReachable: boolean | null;
  /** More about the connection; only a cellular one has a generation. */
  details?: { cellularGeneration?: '2g' | '3g' | '4g' | '5g' | null } | null;
}

export interface Network {
  /** Reports the present status soon after the call and then every change; answers how to stop. */
  onNetworkChange(listener: (status: NetworkStatus) => void): () => void;
}
