import { memo } from 'react';
import type { SocialActivity } from '@/cloud/graphql/documents/profileTypes';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import type { NoNull } from '@/cloud/graphql/useNoNull';
import type { ScreenName } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DeprecatedListCard } from '@/ui/shared/listCard/DeprecatedListCard';
import { useTimeAgo } from '@/ui/shared/useTimeAgo';
import { type Activity, findActivityTarget } from './activity';
import { getActivityContent } from './activityContent';

const PICTURE_SIZE = 80;

interface Props {
  socialActivity: NoNull<SocialActivity>;
  /** Called instead of opening a page if the comment was deleted. */
  noNavCallback?: () => void;
  /** Screen that contains the card, for analytics. */
  screenName: ScreenName;
  sectionName?: string;
}

function nameKind(activity: Activity | undefined): string | undefined {
  const isReply = activity?.__typename === 'Comment' && activity.parent_id;
  return isReply ? 'Reply' : activity?.__typename;
}

/** Card of a comment, like or rating. A press opens the comment or the recipe. */
export const UserActivityCard = memo(function UserActivityCard({
  socialActivity: { activity, created_at },
  noNavCallback,
  screenName,
  sectionName,
}: Props) {
  const styles = useStyles();
  const navigation = useAppNavigation();
  const { actionTitle, imageUrl, Content } = getActivityContent(activity);
  const time = useTimeAgo(created_at);
  if (!Content) return null;

  const recipe = activity?.__typename === 'CommentReaction' ? activity.comment?.recipe : activity?.recipe;
  function open() {
    logClick(screenName, {
      component_name: 'user_activity_card',
      component_content: nameKind(activity),
      section_name: sectionName,
      feature_code: 'profile',
    });
    const target = findActivityTarget(activity);
    if (target === 'gone') noNavCallback?.();
    else if (target) navigation.push(target.name, target.params);
  }
  return (
    <DeprecatedListCard
      title={actionTitle ? `${actionTitle} • ${time}` : time}
      titleTestID="UserActivityCard.Title"
      description={recipe?.name}
      meta={
        <StyledImage
          source={{ uri: resizedImageUrl({ imageUrl }) }}
          width={PICTURE_SIZE}
          height={PICTURE_SIZE}
          style={styles.picture}
        />
      }
      onPress={open}
    >
      {Content}
    </DeprecatedListCard>
  );
});

const useStyles = makeStyles(({ colors }) => ({
  picture: { borderRadius: 4, backgroundColor: colors.bgContent },
}));
