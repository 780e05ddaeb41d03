/*
 * Stacks an appliance's picture, its texts, the caller's content and a footer with buttons into
 * one column. It keeps no state and sends no requests: everything that changes comes in through
 * the props, and presses are handled by the buttons that the caller passes. Texts that are missing
 * or empty are left out together with their gap.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { getDeviceImage } from '@/base/catalogue/appliancePictures';
import { getDeviceName } from '@/base/catalogue/appliances';
import { AnimatedImage } from '@/ui/design/controls/AnimatedImage';
import { type DrawerButton, DrawerFooter } from '@/ui/design/controls/drawer/DrawerFooter';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  /**
   * Selects both the picture and the family name above the heading. It may be undefined while the
   * caller has no data for the appliance yet.
   */
  modelNumber: string | undefined;
  modelVariant: string | undefined;
  deviceName: string;
  /** Sentence that says with whom the appliance is shared. */
  name?: string;
  email?: string;
  /**
   * Placed between the appliance's texts and the buttons.
   */
  children?: ReactNode;
  buttons: readonly DrawerButton[];
}

/**
 * Width and height of the picture's box. With "contain", a picture twice as wide as high is shown
 * at 120 by 60.
 */
const PICTURE_SIZE = 120;

/**
 * Common layout of all drawers about a shared appliance: the appliance, the other user, the drawer's content, and its
 * buttons.
 */
export function BaseComponent({
  modelNumber,
  modelVariant,
  deviceName,
  name,
  email,
  children,
  buttons,
}: Props) {
  const styles = useStyles();
  // A model without a name only loses this small line. The heading shows `deviceName` in any case.
  const family = getDeviceName(modelNumber);
  return (
    <View style={styles.body}>
      <View style={styles.appliance}>
        <AnimatedImage
          source={getDeviceImage({ model_number: modelNumber, model_variant: modelVariant })}
          resizeMode="contain"
          hasBrightness={true}
          style={styles.picture}
        />
        {family ? (
          <Typography variant="footnote" color="textSecondary" textAlign="center">
            {family}
          </Typography>
        ) : null}
        <Typography role="heading" variant="title1" color="textPrimary" textAlign="center">
          {deviceName}
        </Typography>
        {name ? (
          <Typography variant="subheadline" color="textPrimary" textAlign="center">
            {name}
          </Typography>
        ) : null}
        {email ? (
          <Typography variant="footnote" color="textSecondary" textAlign="center">
            {email}
          </Typography>
        ) : null}
      </View>
      {children}
      <DrawerFooter buttons={buttons} />
    </View>
  );
}

/**
 * The bottom padding adds the safe area to the normal spacing, so an inset of 34 gives 34 plus
 * `spacing.sm` and the buttons stay clear of the system's area.
 */
const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  body: {
    gap: spacing.m,
    paddingTop: spacing.s,
    paddingBottom: safeAreaInsets.bottom + spacing.sm,
    paddingHorizontal: spacing.sm,
  },
  appliance: { alignItems: 'center', gap: spacing.xs },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE },
}));
