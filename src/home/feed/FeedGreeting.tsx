/*
 * Draws the greeting at the top of the feed, with the user's first name filled in, and the
 * progress of running cooks below it. Text and picture come from the cloud through the greeting
 * prop, while the name and the cooking state come from the store. The cooks are therefore shown
 * even if the greeting is missing.
 */
import { memo } from 'react';
import { View } from 'react-native';
import type { Greeting } from '@/cloud/graphql/documents/homeFeedTypes';
import { InProgress } from '@/cookControl/progress/InProgress';
import { useAppSelector } from '@/state/access/hooks';
import { firstNameSelector } from '@/state/auth/selectors';
import { isInProgressSelector } from '@/state/process/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useThemeType } from '@/ui/design/theme/themeType';
import { Image } from './Image';
import { personalizeGreeting } from './personalizeGreeting';

interface Props {
  greeting?: Partial<Greeting> | null;
}

/** Greets the user by name, and shows the running cooks. */
export const FeedGreeting = memo(function FeedGreeting({ greeting }: Props) {
  // Hooks and selectors run before the greeting is unpacked, so a null greeting changes the
  // content but not the order of the hooks.
  const styles = useStyles();
  const { isLight } = useThemeType();
  const firstName = useAppSelector(firstNameSelector);
  const isCooking = useAppSelector(isInProgressSelector);
  // The picture's address can hold a placeholder for the theme: "hello-{theme}.png" becomes
  // "hello-light.png" or "hello-dark.png". Only the first placeholder is replaced, since the
  // search value is a string. Without a greeting, the address is undefined and Image picks what to
  // show.
  const { image, greeting: text, wording } = greeting ?? {};
  return (
    <View>
      <View style={styles.row}>
        <Image url={image?.replace('{theme}', isLight ? 'light' : 'dark')} style={styles.image} />
        <View style={styles.texts}>
          <Typography role="heading" aria-level={2} variant="h3" color="text">
            {personalizeGreeting(text ?? '', firstName)}
          </Typography>
          <Typography variant="subhead1" color="text">
            {wording}
          </Typography>
        </View>
      </View>
      {isCooking && <View style={styles.gap} />}
      <InProgress />
    </View>
  );
});

/**
 * The texts take the width left beside the picture and wrap there. The gap is a separate view that
 * is rendered only during a cook, so no extra space remains below the greeting at other times.
 */
const useStyles = makeStyles(({ spacing }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.m,
    paddingVertical: spacing.xs,
    paddingHorizontal: spacing.sm,
  },
  image: { alignSelf: 'flex-start', width: 56, height: 56 },
  texts: { flex: 1, gap: spacing.s },
  gap: { height: spacing.sm },
}));
