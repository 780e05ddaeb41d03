/*
 * Shows a banner from remote configuration and, once it is closed, an optional closing message.
 * Pressing Close sets `isClosing`, which swaps the content, announces the message and starts the
 * timer that ends in `onDismiss`. The component doesn't remove itself: the parent has to stop
 * rendering it when `onDismiss` is called.
 */
import { memo, useEffect, useState } from 'react';
import { openPath } from '@/navigation/openPath';
import { openLink } from '@/platform/links/openLink';
import type { CookControlBannerContent } from '@/platform/remoteConfig/types';
import { Button } from '@/ui/design/controls/Button';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { RichText } from '@/ui/shared/richText/RichText';
import { removeTags } from '@/ui/shared/richText/splitRuns';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { BannerFrame, PICTURE_HEIGHT } from './bannerFrame';

/**
 * Used when the message brings no duration of its own. A duration of 0 is kept, because `??`
 * replaces just null and undefined.
 */
const MESSAGE_MS = 2000;

interface Props {
  /**
   * Called at the press itself, before any message is shown.
   */
  content: CookControlBannerContent;
  onClose?: () => void;
  /** Called when the banner has disappeared. If a message follows the banner, called after the message. */
  onDismiss?: () => void;
}

/** Banner with news from the maker. When the user closes it, it may be replaced by a message for a moment. */
export const CookControlBanner = memo(function CookControlBanner({ content, onClose, onDismiss }: Props) {
  const { title, subtitle, image, action, dismiss } = content;
  const [isClosing, setClosing] = useState(false);
  useAnnounceMessage(isClosing && dismiss ? removeTags(dismiss.title) : undefined);
  // `finish` is a dependency of the effect below, so a function with a new identity on each render
  // would restart the countdown.
  const finish = useStableCallback(() => onDismiss?.());
  useEffect(() => {
    if (!isClosing) return;
    // A duration of 300 waits 300 ms, and a message without one waits 2000 ms. Without a message
    // the delay is 0, so `onDismiss` still runs from a timer and not inside the press handler.
    const timer = setTimeout(finish, dismiss ? (dismiss.dismissalDurationMs ?? MESSAGE_MS) : 0);
    // Unmounting during the message cancels the timer, and `onDismiss` is then not called.
    return () => clearTimeout(timer);
  }, [isClosing, dismiss, finish]);

  if (isClosing && dismiss) {
    return (
      <BannerFrame>
        <RichText variant="subheadline" color="textPrimary" text={dismiss.title} aria-live="polite" />
        <RichText variant="body" color="textSecondary" text={dismiss.body} />
      </BannerFrame>
    );
  }
  // Also rendered in the short time between closing and `onDismiss` if there is no message. An
  // action of type "link" goes to `openLink`, any other type to `openPath`.
  return (
    <BannerFrame
      onClose={() => {
        setClosing(true);
        onClose?.();
      }}
      picture={
        image ? (
          <StyledImage source={image} width={PICTURE_HEIGHT} height={PICTURE_HEIGHT} resizeMode="contain" />
        ) : null
      }
    >
      {title ? <RichText variant="title3" color="textPrimary" text={title} /> : null}
      {subtitle ? <RichText variant="caption1" color="textPrimary" text={subtitle} /> : null}
      {action && (
        <Button
          variant="primary"
          size="mini"
          textTransform="none"
          onPress={() => (action.type === 'link' ? openLink : openPath)(action.link)}
        >
          {action.text}
        </Button>
      )}
    </BannerFrame>
  );
});
