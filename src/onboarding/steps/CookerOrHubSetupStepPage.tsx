import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ScreenName } from '@/navigation/screens';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Gif } from '@/ui/shared/gif/Gif';
import { ViewWrapper, type ViewWrapperProps } from '@/ui/shared/screen/ViewWrapper';
import { SetupStepNavBar } from './SetupStepNavBar';
import { useScreenContent } from './useScreenContent';

interface StepPageProps {
  /** Name of the route, or of a view that replaces it. The progress and the picture depend on it. */
  location: ScreenName;
  deviceCategory?: string;
  isReconnect?: boolean;
  /** Whether to show the progress of the set-up. False for an appliance that is already set up. */
  hasSteps?: boolean;
  hasBackButton?: boolean;
  title: string;
  isFailure?: boolean;
  text?: string;
  /** Reason for the failure, shown at the bottom of the screen. */
  error?: string;
  onErrorPress?: () => void;
  footer?: ViewWrapperProps['footer'];
  /** Shown below the picture. */
  children?: ReactNode;
}

/** Step of setting up a cooker or a hub that shows the progress with a short text and a picture. */
export function CookerOrHubSetupStepPage({
  location,
  deviceCategory,
  isReconnect,
  hasSteps = true,
  hasBackButton = false,
  title,
  isFailure = false,
  text,
  error,
  onErrorPress,
  footer,
  children,
}: StepPageProps) {
  const { progress, illustration, gif } = useScreenContent({
    screenLocation: location,
    deviceCategory,
    isReconnect,
  });
  const styles = useStyles();
  return (
    <ViewWrapper
      navBar={
        hasSteps || hasBackButton ? (
          <SetupStepNavBar
            progress={progress}
            hasSteps={hasSteps}
            leftComponent={hasBackButton ? 'backButton' : undefined}
          />
        ) : undefined
      }
      title={{ label: title, ...(isFailure && { color: 'error' }) }}
      error={error}
      errorPosition="bottom"
      handleErrorOnPress={onErrorPress}
      footer={footer}
    >
      <View style={styles.body}>
        <Typography variant="subhead1" color="neutral">
          {text}
        </Typography>
        {illustration && <DeprecatedIllustration name={illustration} />}
        {gif && <Gif name={gif} />}
        {children}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ body: { gap: spacing.m } }));
