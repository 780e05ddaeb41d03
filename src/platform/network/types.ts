export interface NetworkStatus {
  type: 'none' | 'unknown' | 'cellular' | 'wifi' | 'bluetooth' | 'ethernet' | 'wimax' | 'vpn' | 'other';
  /** Null while it is unknown. */
  isInternetReachable: boolean | null;
  /** More about the connection. Only a cellular connection has a generation. */
  details?: { cellularGeneration?: '2g' | '3g' | '4g' | '5g' | null } | null;
}

export interface Network {
  /** Reports the current status soon after the call, and then every change. Returns a function that stops this. */
  onNetworkChange(listener: (status: NetworkStatus) => void): () => void;
}
