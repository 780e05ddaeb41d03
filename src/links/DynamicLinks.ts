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

/** The target of a short link. */
export interface DecodedLink {
  /** The full address, including the query. */
  url: string;
  /** Query parameters of the address. For a shared recipe or comment, `url` is the deep link to its screen. */
  params: Record<string, string>;
  /** Scheme and host. */
  baseUrl: string;
  path: string;
  utmTags: UtmTags;
}

/** Preview of a link in messengers: title, description and image. */
export type LinkPreview = Partial<Record<string, string>>;

interface Options {
  /** Host of the short links. */
  domain: string;
  /** Addresses of the app in the stores, for phones that don't have it. */
  androidURL: string;
  iphoneURL: string;
}

interface LinkRequest {
  link: string;
  queryParams: Record<string, string>;
  social?: LinkPreview;
}

function reportFailure(text: string, functionName: string, error: unknown): void {
  systemLog.error(text, error);
  sentryCaptureException({ error, tags: { functionName: `DynamicLinks.${functionName}` } });
}

/** Creates short web links to screens of the app, and expands the short links that open the app. */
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
    social: LinkPreview,
  ): Promise<void> {
    const properties = { url, site_name: 'Torvel', type: 'website', ...social };
    const openGraph = Object.entries(properties).filter(([, value]) => value) as OpenGraph;
    try {
      await putLinksOpengraphDomainIdLinkId(domainId, linkId, openGraph);
    } catch (error) {
      reportFailure('setSocialProperties error', 'setLinkSocialProperties', error);
    }
  }

  /**
   * Expands a short link. Returns undefined if the address isn't one of our short links, or if it can't be expanded.
   */
  async decodeLink(url: string): Promise<DecodedLink | undefined> {
    // Remove a query, which messengers may append to the short link.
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
      // Show an error message, because the user has opened the link and is waiting.
      showFailure('linkNotOpened');
      return undefined;
    }
  }

  /**
   * Calls the listener for each short link that arrives while the app runs. Returns a function that stops listening.
   */
  onLink(listener: (link: DecodedLink) => void): () => void {
    return incomingLinks.onUrl(async (url) => {
      const link = await this.decodeLink(url);
      if (link) listener(link);
    });
  }

  /** Returns the expanded short link that started the app. Undefined if the app was started in another way. */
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
