import type { Cloud } from '../cloud.ts';
import { Refusal } from '../frame/http.ts';
import { plain, route } from '../frame/rest.ts';
import { checkShape } from '../frame/shape.ts';

const refuse = (message: string) => {
  throw new Refusal(400, 'BadRequest', message);
};

const MAX_TEXT = 200;

function checkProductEvent(event: unknown) {
  const { attributes, metrics } = checkShape(
    event,
    { name: 'text', attributes: 'record', metrics: 'record', timestamp: 'text' },
    'event',
  ) as Record<'attributes' | 'metrics', Record<string, unknown>>;
  for (const [key, value] of Object.entries(attributes)) {
    if (typeof value !== 'string' || value.length > MAX_TEXT) refuse(`Attribute "${key}" is no short text`);
  }
  for (const [key, value] of Object.entries(metrics)) {
    if (typeof value !== 'number') refuse(`Metric "${key}" is no number`);
  }
}

const endpointsOf = (cloud: Cloud) => cloud.store.records<object>('analytics endpoints');

/** Counts what the app tells of its use: app analytics below `/app`, product analytics below `/product`. */
export const analytics = [
  route({
    method: 'POST',
    path: '/app/events',
    auth: 'none',
    body: { name: 'text', params: 'record?' },
    handle({ body }) {
      if (!/^[a-z]\w{0,39}$/i.test(body.name)) refuse(`"${body.name}" is no event's name`);
    },
  }),
  route({
    method: 'POST',
    path: '/app/user',
    auth: 'none',
    body: { id: 'text?', properties: 'record?' },
    handle() {},
  }),
  route({
    method: 'POST',
    path: '/product/endpoints/{endpoint_id}/events',
    auth: 'none',
    body: { events: 'list' },
    handle: ({ body }) => body.events.forEach(checkProductEvent),
  }),
  route({
    method: 'PATCH',
    path: '/product/endpoints/{endpoint_id}',
    auth: 'none',
    body: { userId: 'text', userProfile: 'record', options: 'record?' },
    handle({ params, body }, cloud) {
      const endpoint = endpointsOf(cloud).get(params.endpoint_id);
      endpointsOf(cloud).put(params.endpoint_id, { ...endpoint, ...body });
    },
  }),
];

/** Says where an address on the internet is, in the form of the hosted lookup; here everybody is in one town. */
export const location = [
  route({
    method: 'GET',
    path: '/json',
    auth: 'none',
    query: { key: 'text' },
    handle: () =>
      plain({
        city: 'Burlington',
        countryCode: 'US',
        lat: 44.48,
        lon: -73.21,
        zip: '05401',
        regionName: 'Vermont',
        timezone: 'America/New_York',
      }),
  }),
];
