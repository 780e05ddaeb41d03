import { useEffect, useEffectEvent } from 'react';
import { ONBOARDING } from '@/base/onboardingKeys';
import { useAppDispatch } from '@/state/access/hooks';
import { getStorageString, setStorageItem } from '@/state/access/storage';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { recipeActionCreators } from '@/state/recipe/actions';
import { useAnnouncement } from './useAnnouncement';

/**
 * Runs once each time the main tabs appear: after a sign-in, and at the start of the app for users who are still signed
 * in.
 */
export function usePostAuth(): void {
  const dispatch = useAppDispatch();
  const announce = useEffectEvent(useAnnouncement().showAnnouncement);
  useEffect(() => {
    if (!getStorageString(ONBOARDING.COMPLETED)) setStorageItem(ONBOARDING.COMPLETED, 'done');
    dispatch(recipeActionCreators.getRecipeLikes());
    dispatch(favoriteActionCreators.getLikedRecipesMap());
    announce();
  }, [dispatch]);
}
