import { memo } from 'react';
import { View } from 'react-native';
import { AlertText } from '@/ui/design/controls/AlertText';
import {
  DeprecatedIllustration,
  type DeprecatedIllustrationProps,
} from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

export interface PageErrorProps {
  illustration?: DeprecatedIllustrationProps['name'];
  hasPicture?: boolean;
  text?: string;
  /** Whether the page failed to load. Screen readers then announce the text as soon as it appears. */
  isFailure?: boolean;
}

/** The content of a page that is empty or failed to load. */
export const PageError = memo(function PageError({
  illustration = 'missing1',
  hasPicture = true,
  text,
  isFailure = false,
}: PageErrorProps) {
  const styles = useStyles();
  const caption = { variant: 'caption', color: 'text', style: styles.caption } as const;
  return (
    <View testID="PageError">
      {hasPicture && <DeprecatedIllustration name={illustration} size="large" />}
      {isFailure ? <AlertText {...caption}>{text}</AlertText> : <Typography {...caption}>{text}</Typography>}
    </View>
  );
});

export const useStyles = makeStyles(({ dimensions: { scaledWidth } }) => ({
  caption: { maxWidth: scaledWidth(300), alignSelf: 'center', textAlign: 'center' },
}));
