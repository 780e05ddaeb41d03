import type { Duplex } from 'node:stream';
import type { IClientOptions, MqttClient } from 'mqtt';

type Dial = (address: string) => Duplex;

let dial: Dial = () => {
  throw new Error('There is no broker');
};

/** Sets the function that connects to the broker. */
export function provideBrokerConnection(next: Dial): void {
  dial = next;
}

/** Connects a client of the MQTT library over a simulated connection, which takes no real time. */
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

/** For `vi.mock('mqtt', …)`: the library with connections inside this process. */
export async function mqttInProcess(load: () => Promise<unknown>) {
  const mqtt = (await load()) as typeof import('mqtt');
  return {
    ...mqtt,
    connectAsync: (url: string, options: IClientOptions) => connectWith(mqtt.MqttClient, url, options),
  };
}
