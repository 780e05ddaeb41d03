/*
 * Creates short links, keeps them in the store and leads from them to their addresses. A link is
 * stored under its id, but visitors know only its domain and path, so following or expanding it
 * searches for that pair. Expanding returns the stored record as JSON, while following answers
 * with a redirect.
 */
import { randomBytes } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { HttpError, type HttpResponse, redirect } from '../frame/http.ts';
import { responseWithoutEnvelope, route } from '../frame/rest.ts';

interface ShortLink {
  id: string;
  domain: string;
  path: string;
  originalURL: string;
  title?: string;
  openGraph?: unknown[];
}

const linksOf = (cloud: Cloud) => cloud.store.records<ShortLink>('short links');
/**
 * All domains share this id. Requests that name another one are refused.
 */
const DOMAIN_ID = 1;

/**
 * Returns the origin of a short link. For the simulator's own domain it is the simulator's address, because the
 * simulator has no HTTPS. Other domains get HTTPS.
 */
const getOrigin = ({ url }: Cloud, domain: string) =>
  new URL(url).host === domain ? url : `https://${domain}`;

/**
 * Both parts must match exactly, and the domain includes a port if there is one.
 */
const findLink = (cloud: Cloud, domain: string, path: string) =>
  linksOf(cloud)
    .all()
    .find((link) => domain === link.domain && path === link.path);

export function followShortLink(cloud: Cloud, domain: string, path: string): HttpResponse {
  const link = findLink(cloud, domain, path);
  if (!link) throw new HttpError(404, 'NotFound', `There is no ${path}`);
  return redirect(link.originalURL);
}

/**
 * The service for short links. Its answers have the format of the external link shortener, without the envelope of the
 * maker's services.
 */
export const app = [
  route({
    method: 'POST',
    path: '/shortio/links',
    auth: 'bearer',
    body: { originalURL: 'text', title: 'text?', domain: 'text', androidURL: 'text?', iphoneURL: 'text?' },
    handle({ body: { originalURL, title, domain } }, cloud) {
      // Four random bytes give eight hex digits, such as "1a2b3c4d". The id is made from the same
      // digits.
      const path = randomBytes(4).toString('hex');
      const id = `lnk_${path}`;
      linksOf(cloud).put(id, { id, domain, path, originalURL, title });
      return responseWithoutEnvelope({
        id,
        DomainId: DOMAIN_ID,
        originalURL,
        path,
        shortURL: `${getOrigin(cloud, domain)}/${path}`,
      });
    },
  }),
  route({
    method: 'PUT',
    path: '/shortio/links/opengraph/{domain_id}/{link_id}',
    auth: 'bearer',
    body: 'list',
    handle({ params, body }, cloud) {
      const link = linksOf(cloud).get(params.link_id);
      // Parameters from the address are text, so the number is compared as text.
      if (!link || params.domain_id !== String(DOMAIN_ID))
        throw new HttpError(404, 'NotFound', 'There is no such link');
      // Stored under the same id, so this replaces the record. The spread keeps the address and
      // title, and an earlier `openGraph` is overwritten.
      linksOf(cloud).put(link.id, { ...link, openGraph: body });
      return responseWithoutEnvelope({ success: true });
    },
  }),
  route({
    method: 'GET',
    path: '/shortio/links/expand',
    auth: 'none',
    query: { domain: 'text', path: 'text' },
    handle({ query }, cloud) {
      const link = findLink(cloud, query.domain, query.path);
      if (!link) throw new HttpError(404, 'NotFound', 'There is no such short link');
      return responseWithoutEnvelope(link);
    },
  }),
];
