import { useCallback, useRef } from 'react';
import { config } from '@/base/config';
import { systemLog } from '@/base/log';
import { dynamicLinks, type LinkPreview } from './DynamicLinks';
import { shareText } from './shareText';

interface SharedLink {
  /** Deep link of the shared screen, such as "torvel://recipes/7". */
  deepLink: string;
  params: LinkPreview;
}

/** Returns a function that shares a screen of the app as a short web link. Only one share sheet opens at a time. */
export function useDeepLink() {
  const isOpen = useRef(false);

  return useCallback(async ({ deepLink, params }: SharedLink): Promise<void> => {
    try {
      const message = await dynamicLinks.buildShortLink({
        link: config.WEBSITE_URL,
        queryParams: { url: deepLink },
        social: params,
      });
      if (isOpen.current) return;
      isOpen.current = true;
      await shareText({
        title: params.title,
        message,
        subject: params.description,
        excludedActivityTypes: ['com.apple.UIKit.activity.PostToTwitter'],
      }).finally(() => {
        isOpen.current = false;
      });
    } catch (error) {
      systemLog.error('share error: ', error);
    }
  }, []);
}
