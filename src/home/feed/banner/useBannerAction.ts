/*
 * Turns the action of a banner into a button that the layouts can draw. A press goes through open,
 * which picks the kind of target by the action's type, and is then logged for analytics.
 */
import { useMemo } from 'react';
import type { Banner } from '@/cloud/graphql/documents/homeFeedTypes';
import { BannerActionVariant } from '@/cloud/graphql/enums';
import { isRoute } from '@/navigation/isRoute';
import { navigate } from '@/navigation/navigationService';
import { openPath } from '@/navigation/openPath';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { openLink } from '@/platform/links/openLink';
import type { VideoOpener } from '../openedVideo';

/**
 * Shared by the click event and the video's parameters, so that both are reported under the same
 * section.
 */
const feedParams = { section_name: 'feed', feature_code: 'homepage_feed' } as const;

/** Value with which banners link to the Cook Control page. It is the page's displayed name, not its route name. */
const COOK_CONTROL = 'Cook Control';

/**
 * The Cook Control name must be compared first, as it needs a nested target instead of a plain
 * route. Other links are followed only if isRoute accepts them, and a press on an unknown route
 * has no effect.
 */
function openRoute(link: string): void {
  if (link === COOK_CONTROL) {
    navigate(SCREENS.MAIN, { screen: SCREENS.COOK_CONTROL, params: { screen: SCREENS.COOK_CONTROL_MAIN } });
  } else if (isRoute(link)) {
    navigate(link);
  }
}

/**
 * At most one of the cases applies, as they compare the same type with different variants. Without
 * a link nothing opens. A video needs linkSource as well, because the player gets that and not the
 * link.
 */
function open({ action, banner_id, header }: Banner, openVideo: VideoOpener): void {
  const { type, link, linkSource } = action ?? {};
  if (!link) return;
  if (type === BannerActionVariant.Link) void openLink(link);
  if (type === BannerActionVariant.Route) openRoute(link);
  if (type === BannerActionVariant.DeepLink) openPath(link);
  if (type === BannerActionVariant.Video && linkSource) {
    const named = { type: 'banner', id: banner_id ?? '', name: header ?? '' };
    openVideo({
      source: linkSource,
      analyticsParams: { ...named, screen_name: SCREENS.HOME_MAIN, ...feedParams },
    });
  }
}

export interface BannerButton {
  text: string;
  onPress: () => void;
}

/** Returns the text and the action of a banner's button. Undefined if the banner has no button. */
export function useBannerAction(
  banner: Banner | null | undefined,
  openVideo: VideoOpener,
): BannerButton | undefined {
  // Memoized so that the button keeps its identity until the banner or openVideo changes.
  return useMemo(() => {
    // The text alone decides whether there is a button. The action's type and link are looked at
    // only when it is pressed.
    if (!banner?.action?.text) return undefined;
    const { action, banner_id, header, body } = banner;
    const onPress = () => {
      open(banner, openVideo);
      // Logged for each press, whatever open did with it. Header and body are joined without a
      // separator: "New" and "Try it" give "NewTry it".
      logClick(SCREENS.HOME_MAIN, {
        component_name: ComponentNames.feed.banner,
        component_content: `${header ?? ''}${body ?? ''}`,
        component_content_id: banner_id,
        ...feedParams,
      });
    };
    return { text: action.text ?? '', onPress };
  }, [banner, openVideo]);
}
