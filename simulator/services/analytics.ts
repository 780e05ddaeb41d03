/*
 * Takes in analytics events and answers a location lookup. Events are only checked, then
 * forgotten: a bad one is refused with status 400, so a mistake in the app shows at once. What is
 * kept is the profile of each product endpoint, in the store under its id. None of these routes
 * asks for a sign-in.
 */
import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';
import { responseWithoutEnvelope, route } from '../frame/rest.ts';
import { checkShape } from '../frame/shape.ts';

const refuse = (message: string) => {
  throw new HttpError(400, 'BadRequest', message);
};

const MAX_TEXT = 200;

function checkProductEvent(event: unknown) {
  // This checks only that both are records. Their values are still unknown, so the loops below
  // check them one by one.
  const { attributes, metrics } = checkShape(
    event,
    { name: 'text', attributes: 'record', metrics: 'record', timestamp: 'text' },
    'event',
  ) as Record<'attributes' | 'metrics', Record<string, unknown>>;
  for (const [key, value] of Object.entries(attributes)) {
    // 200 characters pass, 201 are refused. Numbers must be sent as text here.
    if (typeof value !== 'string' || value.length > MAX_TEXT)
      refuse(`Attribute "${key}" must be a text of up to ${MAX_TEXT} characters`);
  }
  for (const [key, value] of Object.entries(metrics)) {
    if (typeof value !== 'number') refuse(`Metric "${key}" must be a number`);
  }
}

const endpointsOf = (cloud: Cloud) => cloud.store.records<object>('analytics endpoints');

/** Receives analytics events: those of the app below `/app`, those of the product below `/product`. */
export const analytics = [
  route({
    method: 'POST',
    path: '/app/events',
    auth: 'none',
    body: { name: 'text', params: 'record?' },
    // A letter, then up to 39 letters, digits or underscores: "recipe_opened" passes, "1st_recipe"
    // doesn't.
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
    // The first bad event throws, which refuses the whole list. An empty list passes.
    handle: ({ body }) => body.events.forEach(checkProductEvent),
  }),
  route({
    method: 'PATCH',
    path: '/product/endpoints/{endpoint_id}',
    auth: 'none',
    body: { userId: 'text', userProfile: 'record', options: 'record?' },
    handle({ params, body }, cloud) {
      const endpoint = endpointsOf(cloud).get(params.endpoint_id);
      // Creates the endpoint if it is new, as spreading undefined adds nothing. Otherwise the
      // fields sent replace the old ones whole: a new `userProfile` isn't merged with the earlier
      // one.
      endpointsOf(cloud).put(params.endpoint_id, { ...endpoint, ...body });
    },
  }),
];

/** Returns the location of an IP address, in the format of the external service. Here it is always the same town. */
export const location = [
  route({
    method: 'GET',
    path: '/json',
    auth: 'none',
    query: { key: 'text' },
    handle: () =>
      responseWithoutEnvelope({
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
