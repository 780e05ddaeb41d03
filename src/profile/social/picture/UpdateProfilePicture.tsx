import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import {
  GetProfilesDocument,
  useGetProfileDefaultImageQuery,
  useGetProfileDefaultImagesQuery,
} from '@/cloud/graphql/documents/profiles';
import { useQuery } from '@/cloud/graphql/hooks';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { ProfileImage } from '@/state/profile/actions';
import { unsavedProfileImageSelector } from '@/state/profile/selectors';
import { Spinner } from '@/ui/design/controls/Spinner';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { ActionButton, CELL_SIZE, ImageSelect } from './cells';
import { findCurrentPicture, listDefaultPictures } from './pictureChoice';
import { useNewPhoto } from './useNewPhoto';

const COLUMNS = 3;

function useCurrentPicture(): ProfileImage | undefined {
  const pending = useAppSelector(unsavedProfileImageSelector);
  const profiles = useQuery(GetProfilesDocument, { freshness: 'current' });
  // Retry the query, but don't show its failure: the cell of the current picture stays empty until the picture loads.
  useQueryFailure(profiles);
  const profile = profiles.data?.profiles?.[0];
  const id = profile?.profile_default_image_id ?? undefined;
  const image = useNoNullQuery(useGetProfileDefaultImageQuery, {
    variables: { profile_default_image_id: id },
    freshness: 'stored',
    skip: !id,
  });
  useQueryFailure(image);
  return findCurrentPicture({ pending, profile, defaultPath: image.data.profileDefaultImage?.path });
}

/** Screen for choosing the profile picture. The previous screen saves the choice. */
export function UpdateProfilePicture() {
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  const { colors } = useTheme();
  const navigation = useAppNavigation();
  const { setCameraState } = useSliceActions('Camera');
  const { setUnsavedProfileImage } = useSliceActions('Profile');
  const images = useNoNullQuery(useGetProfileDefaultImagesQuery, { freshness: 'stored' });
  const failure = useQueryFailure(images);
  const current = useCurrentPicture();
  /**
   * The user's choice. While it is undefined, the current picture is selected, even if that picture is still loading.
   */
  const [choice, setChoice] = useState<{ picture?: ProfileImage }>();
  const [isAllShown, setAllShown] = useState(false);
  const { photo, openGallery, openCamera } = useNewPhoto((picture) => setChoice({ picture }));

  const selection = choice ? choice.picture : current;
  const own = photo ?? current;
  const isSelected = (picture?: ProfileImage) => Boolean(picture) && picture?.uri === selection?.uri;

  function seeAll() {
    setAllShown(true);
    logClick(SCREENS.UPDATE_PROFILE_PICTURE, {
      component_name: 'profile_picture_see_all_button',
      feature_code: 'profile',
    });
  }

  function select() {
    if (selection) {
      setCameraState({ imageSource: undefined, shareSource: undefined, isImageSourceCropped: false });
      setUnsavedProfileImage(selection);
      logClick(SCREENS.UPDATE_PROFILE_PICTURE, {
        component_name: 'profile_picture_select_button',
        component_content_id: selection.id,
        component_content: selection.type === 'default' ? selection.uri : 'upload',
        feature_code: 'profile',
      });
    }
    navigation.goBack();
  }

  const defaults = listDefaultPictures({
    images: images.data.profileDefaultImages ?? [],
    current: photo ? undefined : current,
    isAllShown,
  });
  const cells: ReactNode[] = [
    <ActionButton key="gallery" icon="cameraRoll" text="Gallery" hasBorder={true} onPress={openGallery} />,
    <ActionButton key="camera" icon="snapCamera" text="Camera" hasBorder={true} onPress={openCamera} />,
    <ImageSelect
      key="current"
      image={own?.uri}
      label={getAccessibleName('currentPicture')}
      isSelected={isSelected(own)}
      onPress={() => setChoice({ picture: own })}
    />,
    ...defaults.map((picture, index) => (
      <ImageSelect
        key={picture.id}
        image={picture.uri}
        label={`${getAccessibleName('picture')} ${index + 1}`}
        isSelected={isSelected(picture)}
        onPress={() => setChoice({ picture })}
      />
    )),
  ];
  if (!isAllShown) {
    cells.push(<ActionButton key="all" text="See all" textVariant="subhead2" onPress={seeAll} />);
  }
  // Fill the last row with blanks, so that its cells stay in their columns.
  while (cells.length % COLUMNS) cells.push(<View key={cells.length} style={styles.blank} />);

  return (
    <ViewWrapper
      navBar={<NavBar title="Torvel avatar" leftComponent="backButton" hasBorderBottom={false} />}
      isScrollable={false}
      hasPaddingForChildren={false}
      footer={[{ children: 'Select', disabled: !selection, onPress: select }]}
    >
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.grid}>
        {Array.from({ length: cells.length / COLUMNS }, (_, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows are identified by their position
          <View key={row} style={styles.row}>
            {cells.slice(row * COLUMNS, (row + 1) * COLUMNS)}
          </View>
        ))}
        {failure ? (
          <LoadFailure {...failure} hasPicture={false} />
        ) : (
          images.loading && <Spinner color={colors.primary} />
        )}
      </ScrollView>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  grid: { gap: 32, paddingVertical: spacing.sm },
  row: { flexDirection: 'row', justifyContent: 'space-evenly' },
  blank: { width: CELL_SIZE },
}));
