/*
 * Checks the signed broker address against an independent signer, and the topic filter against
 * MQTT's wildcard rules. Both signers get the same credentials, region and time, so their query
 * parameters must agree, including the signature.
 */
import { AwsClient } from 'aws4fetch';
import { expect, test } from 'vitest';
import { getSignedBrokerUrl } from './getSignedBrokerUrl';
import { matchesTopic } from './topicFilter';

test.each(['wss://broker.example.com/mqtt', 'ws://localhost:4010/mqtt'])(
  'the signed address of %s has the signature that another library calculated',
  async (endpoint) => {
    // The characters `/`, `+` and `=` have a meaning in a query, so a token that isn't
    // percent-encoded would be read back differently.
    const credentials = { accessKeyId: 'ASIA1', secretKey: 'secret/+=', sessionToken: 'token/+=' };
    const address = getSignedBrokerUrl({
      endpoint,
      region: 'eu-west-1',
      credentials,
      now: Date.UTC(2026, 1, 3),
    });
    // This signer leaves the session token out of the signature for the service
    // `iotdevicegateway`, as `getSignedBrokerUrl` does.
    const signer = new AwsClient({
      accessKeyId: credentials.accessKeyId,
      secretAccessKey: credentials.secretKey,
      sessionToken: credentials.sessionToken,
      service: 'iotdevicegateway',
      region: 'eu-west-1',
    });
    // Months count from 0 in `Date.UTC`, so `Date.UTC(2026, 1, 3)` is this same moment, 3
    // February.
    const aws = { signQuery: true, datetime: '20260203T000000Z' };
    // Only the first `ws` is replaced, so `wss:` becomes `https:` and `ws:` becomes `http:`.
    const { url } = await signer.sign(endpoint.replace('ws', 'http'), { aws });
    const parameters = (text: string) => Object.fromEntries(new URL(text).searchParams);
    expect(parameters(address)).toEqual(parameters(url));
  },
);

// `+` stands for exactly one level. `#` stands for any number of levels, even none, so `a/#` also
// matches `a`.
test.each([
  ['a/+/c', 'a/b/c', true],
  ['a/+', 'a/b/c', false],
  ['a/+', 'a', false],
  ['a/#', 'a/b/c', true],
  ['a/#', 'a', true],
  ['a/b/#', 'a', false],
  ['a/b', 'a/c', false],
])('filter %s matches topic %s: %s', (filter, topic, expected) => {
  expect(matchesTopic(filter, topic)).toBe(expected);
});
