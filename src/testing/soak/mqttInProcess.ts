import type { Duplex } from 'node:stream';
import type { IClientOptions, MqttClient } from 'mqtt';

type Dial = (address: string) => Duplex;

let dial: Dial = () => {
  throw new Error('There is no broker');
};

/** Says where connections to the broker lead. */
export function provideDial(next: Dial): void {
  dial = next;
}

/** The library's own client, on a line that takes no real time. */
function connectWith(Client: typeof MqttClient, url: string, options: IClientOptions) {
  return new Promise<MqttClient>((resolve, reject) => {
    const getAddress = () => options.transformWsUrl?.(url, options, undefined as never) ?? url;
    const client = new Client((() => dial(getAddress())) as never, options);
    const fail = (error = new Error("Couldn't connect to server")) => {
      client.end(true);
      reject(error);
    };
    client.once('error', fail);
    client.once('close', fail);
    client.once('connect', () => {
      client.off('error', fail);
      client.off('close', fail);
      resolve(client);
    });
  });
}

/** For `vi.mock('mqtt', …)`: the library, but for where its connections lead. */
export async function mqttInProcess(load: () => Promise<unknown>) {
  const mqtt = (await load()) as typeof import('mqtt');
  return {
    ...mqtt,
    connectAsync: (url: string, options: IClientOptions) => connectWith(mqtt.MqttClient, url, options),
  };
}
