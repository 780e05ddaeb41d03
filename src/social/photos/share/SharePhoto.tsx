import { memo, useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useTranslation } from '@/i18n/useTranslation';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { imageSourceSelector } from '@/state/camera/selectors';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { UnseenText } from '@/ui/design/controls/UnseenText';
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
  /** The button that leaves the photo. */
  navComponent: NavBarProps['leftComponent'];
  onNavComponentPress?: () => void;
  footerButtons: readonly ViewFooterItem[];
  /** Can be laid over the photo. */
  cookInfo?: CookInfo;
  /** Hears whether the composed photo is what the person sees. */
  capturedImageCallback?: (isOverlayShown: boolean) => void;
}

/** The photo in hand, before it is shared. It is put away with this view. */
export const SharePhoto = memo(function SharePhoto({
  navComponent,
  onNavComponentPress,
  footerButtons,
  cookInfo,
  capturedImageCallback,
}: SharePhotoProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'sharePhoto' });
  const styles = useStyles();
  const speak = useSpokenNames();
  const photo = useAppSelector(imageSourceSelector);
  const { setCameraState } = useSliceActions('Camera');
  const [isOverlayShown, setOverlayShown] = useState(!!cookInfo);

  useEffect(() => {
    capturedImageCallback?.(isOverlayShown);
  }, [capturedImageCallback, isOverlayShown]);
  useEffect(
    () => () => {
      // The screen that goes on with the photo has taken it over by now.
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
      <UnseenText role="heading" aria-level={1}>
        {speak('yourPhoto')}
      </UnseenText>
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
