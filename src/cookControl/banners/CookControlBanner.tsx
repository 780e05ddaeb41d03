import { memo, useEffect, useState } from 'react';
import { openPath } from '@/navigation/openPath';
import { openLink } from '@/platform/links/openLink';
import type { CookControlBannerContent } from '@/platform/remoteConfig/types';
import { Button } from '@/ui/design/controls/Button';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { Typography } from '@/ui/design/theme/Typography';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { BannerFrame, PICTURE_HEIGHT } from './bannerFrame';

const MESSAGE_MS = 2000;

interface Props {
  content: CookControlBannerContent;
  onClose?: () => void;
  /** Called when the banner has disappeared. If a message follows the banner, called after the message. */
  onDismiss?: () => void;
}

/** Banner with news from the maker. When the user closes it, it may be replaced by a message for a moment. */
export const CookControlBanner = memo(function CookControlBanner({ content, onClose, onDismiss }: Props) {
  const { title, subtitle, image, action, dismiss } = content;
  const [isClosing, setClosing] = useState(false);
  useAnnounceMessage(isClosing ? dismiss?.title : undefined);
  const finish = useStableCallback(() => onDismiss?.());
  useEffect(() => {
    if (!isClosing) return;
    const timer = setTimeout(finish, dismiss ? (dismiss.dismissalDurationMs ?? MESSAGE_MS) : 0);
    return () => clearTimeout(timer);
  }, [isClosing, dismiss, finish]);

  if (isClosing && dismiss) {
    return (
      <BannerFrame>
        <Typography variant="subheadline" color="textPrimary" aria-live="polite">
          {dismiss.title}
        </Typography>
        <Typography variant="body" color="textSecondary">
          {dismiss.body}
        </Typography>
      </BannerFrame>
    );
  }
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
      {title ? (
        <Typography variant="title3" color="textPrimary">
          {title}
        </Typography>
      ) : null}
      {subtitle ? (
        <Typography variant="caption1" color="textPrimary">
          {subtitle}
        </Typography>
      ) : null}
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
