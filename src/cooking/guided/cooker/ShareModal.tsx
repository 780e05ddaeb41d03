/*
 * Waits for the foreground recipe to finish, then opens an explanation of photo sharing unless the
 * device's storage says that it has been shown. Closing it affects local state alone.
 */
import { useEffect, useState } from 'react';
import { storage } from '@/platform/keyValue';
import { useAppSelector } from '@/state/access/hooks';
import { isRecipeFinishedSelector } from '@/state/guidedCooking/selectors';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { useForegroundStep } from '../shared/useForegroundStep';

/**
 * Changing this key would show the introduction again to users who have already seen it.
 */
const KEY = 'emit.snapShareIntro.done';
const ACCOUNT = '@torvelkitchen';

/** Introduces photo sharing after the first finished recipe. Shown once per installation. */
export function ShareModal() {
  const { recipeId } = useForegroundStep();
  const isFinished = useAppSelector((state) => isRecipeFinishedSelector(state, { recipeId }));
  const [isOpen, setOpen] = useState(false);
  // The flag is stored before the modal opens, not when the user confirms it. If the app is closed
  // while the modal is open, the introduction therefore counts as seen. A recipe that finishes
  // later stops at the first check.
  useEffect(() => {
    if (!isFinished || storage.getString(KEY)) return;
    storage.set(KEY, 'done');
    setOpen(true);
  }, [isFinished]);
  const close = () => setOpen(false);
  return (
    <DeprecatedModal
      isOpen={isOpen}
      size="large"
      title="SNAP AND SHARE"
      onBackdropPress={close}
      buttons={[{ text: 'Got It', color: 'neutral', onPress: close }]}
    >
      <DeprecatedIllustration name="snapShare" size="small" fixedSize={true} />
      <Typography variant="body2" textAlign="center">
        {`Wow! That looks great! Tap Share to snap a photo and show the world what you've created. Tag ${ACCOUNT} for a chance to be featured on our social media channels!`}
      </Typography>
    </DeprecatedModal>
  );
}
