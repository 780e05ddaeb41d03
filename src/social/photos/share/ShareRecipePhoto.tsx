/*
 * Shows the photo of a recipe with buttons to share it or to return to the guided cooking screen.
 * It gives SharePhoto no information about a cook, so neither the overlay nor its switch appears,
 * and the plain photo is shared. The recipe's name comes from the route and is used in the shared
 * texts and in the analytics event.
 */
import { CommonActions } from '@react-navigation/native';
import { memo, useRef } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { shareSourceSelector } from '@/state/camera/selectors';
import { SharePhoto } from './SharePhoto';
import { useSharePhoto } from './useSharePhoto';

export const ShareRecipePhoto = memo(function ShareRecipePhoto({
  route,
}: {
  route: { params?: { recipeName?: string } };
}) {
  const recipeName = route.params?.recipeName ?? '';
  const { dispatch } = useAppNavigation();
  const shareSource = useAppSelector(shareSourceSelector) ?? '';
  const { onSharePhoto } = useSharePhoto({
    metaData: {
      title: recipeName,
      subject: `${recipeName}\nmade with Torvel`,
      message: 'Check out what I made with Torvel!',
    },
  });
  // A ref changes at once, whereas a state would still have its old value if the button were
  // pressed again before the next render.
  const isSharing = useRef(false);

  async function share() {
    // Ignore further presses while the phone's share sheet is open: it can only show one at a time.
    if (isSharing.current) return;
    isSharing.current = true;
    // Errors while copying or sharing are caught inside this function and give undefined, so the
    // next line is still reached and the button works again.
    const answer = await onSharePhoto();
    isSharing.current = false;
    if (answer?.success) {
      logEvent('gc.share_photo.success', {
        recipe_name: recipeName,
        share_platform: 'android',
        share_source: shareSource,
      });
    } else logEvent('gc.share_photo.canceled');
  }

  /** Returns to the page of the recipe, which is still open and keeps its parameters. */
  const exit = () =>
    dispatch(CommonActions.navigate(SCREENS.GUIDED_COOKING, undefined, { pop: true, merge: true }));

  return (
    <SharePhoto
      navComponent="backButton"
      footerButtons={[
        { children: 'Share', onPress: share },
        {
          children: 'Exit',
          variant: 'text',
          color: 'neutral',
          onPress: exit,
        },
      ]}
    />
  );
});
