import { Suspense, useEffect } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { ingredientVideoSourceSelector } from '@/state/guidedCooking/selectors';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { FullScreenVideo } from '@/ui/shared/video/lazyVideos';

/** Full-screen video of an ingredient. Opens when the list of ingredients requests it. */
export function IngredientVideo() {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const uri = useAppSelector(ingredientVideoSourceSelector);
  const close = useStableCallback(() => {
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.IngredientVideoSource, value: undefined });
  });
  // Removes the request with the page. Otherwise the next page would open the video.
  useEffect(() => close, [close]);
  if (!uri) return null;
  return (
    <Suspense>
      <FullScreenVideo isOpen={true} source={{ uri }} onClose={close} />
    </Suspense>
  );
}
