import { config } from '@/base/config';
import { systemLog } from '@/base/log';
import { ANDROID_STORE_URL, IOS_STORE_URL } from '@/base/storePages';
import { sentryCaptureException } from '@/platform/crashReporting';
import { incomingLinks } from '@/platform/links';
import { showFailure } from '@/ui/design/toast/showFailure';
import {
  getLinksExpand,
  type OpenGraph,
  postLinks,
  putLinksOpengraphDomainIdLinkId,
} from './shortLinkService';

export interface UtmTags {
  source?: string;
  medium?: string;
  campaign?: string;
  term?: string;
  content?: string;
}

/** What is behind a short link. */
export interface DecodedLink {
  /** The full address. */
  url: string;
  /** Its query. Shared recipes and comments have their deep link under "url". */
  params: Record<string, string>;
  /** Its scheme and host. */
  baseUrl: string;
  path: string;
  utmTags: UtmTags;
}

/** What a messenger shows of a link: its title, description and image. */
export type SocialProperties = Partial<Record<string, string>>;

interface Options {
  /** The host of the short links. */
  domain: string;
  /** Where phones without the app are sent. */
  androidURL: string;
  iphoneURL: string;
}

interface LinkRequest {
  link: string;
  queryParams: Record<string, string>;
  social?: SocialProperties;
}

function reportFailure(text: string, functionName: string, error: unknown): void {
  systemLog.error(text, error);
  sentryCaptureException({ error, tags: { functionName: `DynamicLinks.${functionName}` } });
}

/** Makes short links and finds out what is behind those that open the app. */
export class DynamicLinks {
  private readonly options: Options;

  constructor(options: Options) {
    this.options = options;
  }

  async buildShortLink({ link, social, queryParams }: LinkRequest): Promise<string> {
    try {
      const query = Object.entries(queryParams).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
      const originalURL = `${link}?${query.join('&')}`;
      const { id, DomainId, shortURL } = await postLinks({
        originalURL,
        title: social?.title,
        ...this.options,
      });
      if (id && DomainId && social) this.setLinkSocialProperties(id, DomainId, link, social);
      return shortURL;
    } catch (error) {
      reportFailure('createShortLink error', 'buildShortLink', error);
      showFailure('linkNotMade');
      throw error;
    }
  }

  async setLinkSocialProperties(
    linkId: string,
    domainId: number,
    url: string,
    social: SocialProperties,
  ): Promise<void> {
    const properties = { url, site_name: 'Torvel', type: 'website', ...social };
    const openGraph = Object.entries(properties).filter(([, value]) => value) as OpenGraph;
    try {
      await putLinksOpengraphDomainIdLinkId(domainId, linkId, openGraph);
    } catch (error) {
      reportFailure('setSocialProperties error', 'setLinkSocialProperties', error);
    }
  }

  /** Nothing for an address that is no short link of ours, and when it can't be expanded. */
  async decodeLink(url: string): Promise<DecodedLink | undefined> {
    // Messengers add a query of their own, which is no part of the short link's name.
    const [address = ''] = url.replace(/^https?:\/\//, '').split(/[?#]/);
    const [domain, ...names] = address.split('/');
    const path = names.join('/');
    if (!path || domain !== this.options.domain) return undefined;

    try {
      const expanded = await getLinksExpand({ domain, path });
      const target = new URL(decodeURIComponent(expanded.originalURL));
      const params = Object.fromEntries(target.searchParams);
      return {
        url: target.href,
        params,
        baseUrl: `${target.protocol}//${target.host}`,
        path: target.pathname,
        utmTags: {
          source: expanded.utmSource || params.utm_source,
          medium: expanded.utmMedium || params.utm_medium,
          campaign: expanded.utmCampaign || params.utm_campaign,
          term: expanded.utmTerm || params.utm_term,
          content: expanded.utmContent || params.utm_content,
        },
      };
    } catch (error) {
      reportFailure('decodeLink error', 'decodeLink', error);
      // Somebody has pressed it, and waits.
      showFailure('linkNotOpened');
      return undefined;
    }
  }

  /** Hears the short links that come while the app runs; answers how to stop. */
  onLink(listener: (link: DecodedLink) => void): () => void {
    return incomingLinks.onUrl(async (url) => {
      const link = await this.decodeLink(url);
      if (link) listener(link);
    });
  }

  /** The short link that started the app, if one did. */
  async getInitialLink(): Promise<DecodedLink | undefined> {
    const url = await incomingLinks.getInitialUrl();
    return url ? this.decodeLink(url) : undefined;
  }
}

export const dynamicLinks = new DynamicLinks({
  domain: config.SHORT_LINK_DOMAIN,
  androidURL: ANDROID_STORE_URL,
  iphoneURL: IOS_STORE_URL,
});
