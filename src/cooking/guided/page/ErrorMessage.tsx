/*
 * Moves a one-shot error text from the guided cooking slice into local state and shows it as a
 * caption. The text is kept together with the progress index at which it arrived, so a change of
 * the foreground recipe's index hides it without another update.
 */
import { useEffect, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  foregroundRecipeIdSelector,
  guidedCookingPageErrorMessageUpdateRequestSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import { Typography } from '@/ui/design/theme/Typography';

/** What went wrong with the step. It goes when the recipe goes on. */
export function ErrorMessage() {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const request = useAppSelector(guidedCookingPageErrorMessageUpdateRequestSelector);
  const progressIndex = useAppSelector((state) =>
    progressIndexSelector(state, { recipeId: foregroundRecipeIdSelector(state) }),
  );
  const [message, setMessage] = useState({ text: '', progressIndex });
  useEffect(() => {
    if (request === undefined) return;
    const key = UpdateTopLevelKeys.GuidedCookingPageErrorMessageUpdateRequest;
    // Empties the request once it is taken. Otherwise the next change of `progressIndex` would run
    // this effect again and stamp the old text with the new index.
    updateTopLevelValueByKey({ key, value: undefined });
    setMessage({ text: request, progressIndex });
  }, [request, progressIndex, updateTopLevelValueByKey]);
  if (!message.text || message.progressIndex !== progressIndex) return null;
  return (
    <Typography variant="caption" color="danger" textAlign="center" role="alert">
      {message.text}
    </Typography>
  );
}
