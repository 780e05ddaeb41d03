import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import { isRecipeFinishedSelector } from '@/state/guidedCooking/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ErrorMessage } from '../shared/ErrorMessage';
import { TimeDriftNotice } from '../shared/TimeDriftNotice';
import { CTAButton } from './CTAButton';
import { KeyRequest } from './KeyRequest';
import { useForegroundStep, useStepSelector } from './useCTA';

const CONNECTED_MS = 2000;

const texts = {
  [ClientStatus.DISCONNECTED]: 'Cloud Connection Failed',
  [ClientStatus.CONNECTING]: 'Checking Smart Device...',
  [ClientStatus.CONNECTED]: 'Connected',
};

/** How the app's link to the cloud stands. That it stands is told for a moment. */
export function ClientStatusText() {
  const status = useAppSelector(clientStatusSelector);
  const [settled, setSettled] = useState<string>();
  useEffect(() => {
    setSettled(undefined);
    if (status !== ClientStatus.CONNECTED) return;
    const timer = setTimeout(() => setSettled(status), CONNECTED_MS);
    return () => clearTimeout(timer);
  }, [status]);
  if (settled === status) return null;
  return (
    <Typography
      variant="caption"
      color={status === ClientStatus.DISCONNECTED ? 'danger' : 'text'}
      textAlign="center"
      role="status"
    >
      {texts[status]}
    </Typography>
  );
}

/** Over the page's end: how the links stand, what went wrong, and the button that moves the recipe on. */
export function Footer({ onHeight }: { onHeight: (height: number) => void }) {
  const { recipeId } = useForegroundStep();
  const isFinished = useStepSelector(isRecipeFinishedSelector);
  return (
    <View style={useStyles().footer} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
      <TimeDriftNotice fallback={<ClientStatusText />} />
      <ErrorMessage />
      {!isFinished && <KeyRequest recipeId={recipeId} />}
      <CTAButton />
    </View>
  );
}

const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  footer: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    gap: spacing.xs,
    paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
    // The step's text passes below it.
    backgroundColor: colors.bgMain,
  },
}));
