import { shortIOInstance } from '@/cloud/rest/instances';

export interface NewShortLink {
  originalURL: string;
  title?: string;
  domain: string;
  androidURL: string;
  iphoneURL: string;
}

export interface CreatedLink {
  id?: string;
  DomainId?: number;
  shortURL: string;
}

export interface ExpandedLink {
  originalURL: string;
  utmSource?: string;
  utmMedium?: string;
  utmCampaign?: string;
  utmTerm?: string;
  utmContent?: string;
}

export type OpenGraph = [property: string, value: string][];

export async function postLinks(body: NewShortLink): Promise<CreatedLink> {
  const { data } = await shortIOInstance({ method: 'POST', url: '/links', body });
  return data as CreatedLink;
}

export async function putLinksOpengraphDomainIdLinkId(
  domainId: number,
  linkId: string,
  body: OpenGraph,
): Promise<void> {
  await shortIOInstance({ method: 'PUT', url: `/links/opengraph/${domainId}/${linkId}`, body });
}

export async function getLinksExpand(query: { domain: string; path: string }): Promise<ExpandedLink> {
  const { data } = await shortIOInstance({ url: '/links/expand', query });
  return data as ExpandedLink;
}
