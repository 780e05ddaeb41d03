/*
 * Fills the place of the appliance cards with three overlapping product pictures, a slogan with
 * the app's name, and two buttons. One button starts connecting an appliance, the other opens the
 * shop's web page, and both give a light haptic tap. The text size and the kind of device decide
 * the layout: the styles hook receives isLarge and takes the rest from the theme.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { TORVEL_URL_CONSTANTS } from '@/base/websitePages';
import { useTranslation } from '@/i18n/useTranslation';
import { impactLight } from '@/platform/haptics';
import { openLink } from '@/platform/links/openLink';
import { useSliceActions } from '@/state/access/hooks';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

const { frontView, overhead } = imageAssets.devices;
/**
 * One height for the whole row. With the resize mode "contain", each picture keeps its proportions
 * within its own width.
 */
const PICTURE_HEIGHT = 100;
/**
 * Drawn from left to right. From the second on, each picture has a negative left margin and so
 * covers the edge of the one before. The sources also serve as React keys, so they must differ.
 */
const pictures = [
  { source: overhead['TV12-3C-HUB'], width: 105 },
  { source: frontView.TV11, width: 116 },
  { source: frontView['TP21-6-WIFI'], width: 93 },
];

/** Shown instead of the cards if the user has no appliance. */
export const EmptyAppliance = memo(function EmptyAppliance() {
  const { t } = useTranslation('screens', { keyPrefix: 'cookControl' });
  const isLarge = useHasLargeTexts();
  const styles = useStyles({ isLarge });
  const { connect } = useSliceActions('Device');

  function setUp() {
    // Called without a deviceId, unlike the Wi-Fi button on an oven's card, because there is no
    // appliance to name yet.
    connect();
    impactLight();
  }
  function openShop() {
    impactLight();
    openLink(TORVEL_URL_CONSTANTS.TORVEL_SHOP);
  }
  return (
    <View style={styles.column}>
      <View style={styles.pictures}>
        {pictures.map(({ source, width }, index) => (
          <StyledImage
            key={source}
            source={source}
            width={width}
            height={PICTURE_HEIGHT}
            resizeMode="contain"
            style={index > 0 && styles.overlapping}
          />
        ))}
      </View>
      <View style={styles.slogan}>
        <Typography variant="callout" color="textAccent" textAlign="center">
          {t('elevateYourCookingWith')}
        </Typography>
        <View style={styles.wordMark}>
          <Typography variant="title1" color="textPrimary">
            {t('common:appName').toLocaleUpperCase()}
          </Typography>
          <Icon name="Torvel" size={28} color="textPrimary" />
        </View>
      </View>
      <View style={styles.buttons}>
        <Button variant="tertiary" onPress={setUp} style={styles.button}>
          {t('setUpAppliance')}
        </Button>
        <Button variant="primary" onPress={openShop} style={styles.button}>
          {t('shopNow')}
        </Button>
      </View>
    </View>
  );
});

const useStyles = makeStyles(({ spacing, deviceInfo, dimensions }, { isLarge }: { isLarge: boolean }) => {
  const { scaledWidth } = dimensions;
  // An upper limit rather than a fixed width, because the buttons may shrink. With large texts it
  // isn't used: the buttons are then stacked and get no width.
  const buttonWidth = deviceInfo.isTablet ? 256 : scaledWidth(168);
  // On a small phone, the banner would cover the buttons if they were further down.
  const marginTop = deviceInfo.isSmallMobile ? spacing.s : scaledWidth(140);
  return {
    column: { alignItems: 'center', gap: spacing.m, marginTop },
    pictures: { flexDirection: 'row' },
    overlapping: { marginLeft: -spacing.sm },
    slogan: { alignItems: 'center', gap: spacing.xs },
    wordMark: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
    buttons: {
      alignSelf: 'stretch',
      flexDirection: isLarge ? 'column' : 'row',
      justifyContent: 'center',
      gap: spacing.s,
    },
    // On narrow phones the buttons shrink to fit side by side. If they were stacked, the banner would cover one of
    // them.
    button: isLarge ? {} : { flexShrink: 1, width: buttonWidth },
  };
});
