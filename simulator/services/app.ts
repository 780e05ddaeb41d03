import { randomBytes } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { Refusal } from '../frame/http.ts';
import { plain, route } from '../frame/rest.ts';

interface ShortLink {
  id: string;
  domain: string;
  path: string;
  originalURL: string;
  title?: string;
  openGraph?: unknown[];
}

const linksOf = (cloud: Cloud) => cloud.store.records<ShortLink>('short links');
const DOMAIN_ID = 1;

/** Short links answer in the form of the hosted shortener behind them, without the services' envelope. */
export const app = [
  route({
    method: 'POST',
    path: '/shortio/links',
    auth: 'bearer',
    body: { originalURL: 'text', title: 'text?', domain: 'text', androidURL: 'text?', iphoneURL: 'text?' },
    handle({ body: { originalURL, title, domain } }, cloud) {
      const path = randomBytes(4).toString('hex');
      const id = `lnk_${path}`;
      linksOf(cloud).put(id, { id, domain, path, originalURL, title });
      return plain({ id, DomainId: DOMAIN_ID, originalURL, path, shortURL: `https://${domain}/${path}` });
    },
  }),
  route({
    method: 'PUT',
    path: '/shortio/links/opengraph/{domain_id}/{link_id}',
    auth: 'bearer',
    body: 'list',
    handle({ params, body }, cloud) {
      const link = linksOf(cloud).get(params.link_id);
      if (!link || params.domain_id !== String(DOMAIN_ID)) throw new Refusal(404, 'NotFound', 'No such link');
      linksOf(cloud).put(link.id, { ...link, openGraph: body });
      return plain({ success: true });
    },
  }),
  route({
    method: 'GET',
    path: '/shortio/links/expand',
    auth: 'none',
    query: { domain: 'text', path: 'text' },
    handle({ query }, cloud) {
      const link = linksOf(cloud)
        .all()
        .find(({ domain, path }) => domain === query.domain && path === query.path);
      if (!link) throw new Refusal(404, 'NotFound', 'There is no such short link');
      return plain(link);
    },
  }),
];
