import { Suspense, useEffect } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { ingredientVideoSourceSelector } from '@/state/guidedCooking/selectors';
import { useStable } from '@/ui/shared/useStable';
import { FullScreenVideo } from '@/ui/shared/video/lateVideos';

/** The film of an ingredient, over the whole screen, as soon as its drawer asks for it. */
export function IngredientVideo() {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const uri = useAppSelector(ingredientVideoSourceSelector);
  const close = useStable(() => {
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.IngredientVideoSource, value: undefined });
  });
  // The next page must not begin with it.
  useEffect(() => close, [close]);
  if (!uri) return null;
  return (
    <Suspense>
      <FullScreenVideo isOpen={true} source={{ uri }} onClose={close} />
    </Suspense>
  );
}
