interface Network {
  ssid: string;
  /** Type of encryption, 0 for an open network. */
  auth: number;
  rssi: number;
  password?: string;
  hasInternet: boolean;
}

/** The Wi-Fi networks within range of the kitchen. */
export const networks: Network[] = [
  { ssid: 'Kitchen', auth: 3, rssi: -48, password: 'dinnertime', hasInternet: true },
  { ssid: 'Guests', auth: 0, rssi: -55, hasInternet: true },
  { ssid: 'Cellar without internet', auth: 0, rssi: -70, hasInternet: false },
  { ssid: 'Next door', auth: 3, rssi: -82, password: 'secret of others', hasInternet: true },
  {
    ssid: 'A name too long for any appliance',
    auth: 4,
    rssi: -60,
    password: 'dinnertime',
    hasInternet: true,
  },
];

export const findNetwork = (ssid: string) => networks.find((network) => network.ssid === ssid);
