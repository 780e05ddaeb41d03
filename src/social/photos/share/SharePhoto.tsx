import { memo, useEffect, useState } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { imageSourceSelector } from '@/state/camera/selectors';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { Switch } from '@/ui/design/legacy/Switch';
import { NavBar, type NavBarProps } from '@/ui/design/navBar/NavBar';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { type ViewFooterItem, ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { ComposedPhoto } from './ComposedPhoto';
import type { CookInfo } from './cookInfo';

const eyes = [
  { icon: 'eyeOff', color: 'bgMain' },
  { icon: 'eyeOn', color: 'bgMain' },
] as const;

interface SharePhotoProps {
  /** Button in the navigation bar that closes this screen. */
  navComponent: NavBarProps['leftComponent'];
  onNavComponentPress?: () => void;
  footerButtons: readonly ViewFooterItem[];
  /** Information about the cook. The user can show it on top of the photo. */
  cookInfo?: CookInfo;
  /** Receives whether the information about the cook is shown, when the screen opens and after each change. */
  capturedImageCallback?: (isOverlayShown: boolean) => void;
}

/**
 * Shows the photo of the Camera slice before it is shared. The photo is removed from there when this component
 * unmounts.
 */
export const SharePhoto = memo(function SharePhoto({
  navComponent,
  onNavComponentPress,
  footerButtons,
  cookInfo,
  capturedImageCallback,
}: SharePhotoProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'sharePhoto' });
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  const photo = useAppSelector(imageSourceSelector);
  const { setCameraState } = useSliceActions('Camera');
  const [isOverlayShown, setOverlayShown] = useState(!!cookInfo);

  useEffect(() => {
    capturedImageCallback?.(isOverlayShown);
  }, [capturedImageCallback, isOverlayShown]);
  useEffect(
    () => () => {
      // Free the memory of the photo, unless another screen uses it now. That screen has removed the photo from the
      // slice, so it isn't found here.
      releasePhoto(imageSourceSelector(getStore().getState())?.uri ?? '');
      setCameraState({ imageSource: undefined, capturedImageSource: undefined });
    },
    [setCameraState],
  );

  const overlaySwitch = cookInfo && (
    <View style={styles.switch}>
      <Typography variant="h5" color="text" style={commonStyles.shrinks}>
        {t('cookInfo')}
      </Typography>
      <Switch
        label={t('cookInfo')}
        icons={eyes}
        pressedIndex={Number(isOverlayShown)}
        onPressed={() => setOverlayShown(!isOverlayShown)}
      />
    </View>
  );
  return (
    <ViewWrapper
      navBar={
        <NavBar
          leftComponent={navComponent}
          onBackButtonPress={onNavComponentPress}
          rightComponent={overlaySwitch}
          hasBorderBottom={false}
        />
      }
      isScrollable={false}
      footer={footerButtons}
    >
      <SpokenText role="heading" aria-level={1}>
        {getAccessibleName('yourPhoto')}
      </SpokenText>
      {photo && cookInfo && isOverlayShown ? (
        <ComposedPhoto photo={photo} info={cookInfo} />
      ) : (
        photo && (
          <StyledImage source={photo.uri} resizeMode={cookInfo ? 'cover' : 'contain'} style={styles.photo} />
        )
      )}
    </ViewWrapper>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  photo: { flex: 1 },
  switch: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
}));
