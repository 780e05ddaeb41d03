import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedIcon, type DeprecatedIconProps } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer, type DrawerProps } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useFinished } from '@/ui/shared/useFinished';

/** Where a cook's settings come from. */
export const ScreenVariantEnum = {
  /** A preset that is no favourite yet. */
  Calculator: 'calculator',
  /** A favourite that an appliance keeps. */
  Device: 'device',
  /** A favourite of the app. */
  Favorite: 'favorite',
} as const;
export type ScreenVariantEnum = (typeof ScreenVariantEnum)[keyof typeof ScreenVariantEnum];

/** How long the drawer shows that all went well before it closes by itself. */
const DONE_MS = 1000;

export interface SaveFavoriteDrawerProps extends Pick<DrawerProps, 'title' | 'subtitle'> {
  isOpen?: boolean;
  closeDrawer: () => void;
  /** The settings are a favourite already; `pageVariant` says where. */
  isExistingFavorite?: boolean;
  pageVariant?: ScreenVariantEnum;
  avatarIcon?: DrawerProps['avatarIcon'];
  avatarImage?: DrawerProps['avatarImage'];
  modelNumber?: string;
  /** For the question before a favourite is deleted. */
  deviceName?: string;
  isSaving?: boolean;
  isSaved?: boolean;
  isDownloading?: boolean;
  isDownloaded?: boolean;
  isDeleting?: boolean;
  error?: string;
  /** Shows the error, and leaves it to the user to close the drawer. */
  showErrorIfExists?: boolean;
  /** Saving and downloading ask for a name first and hand it on. */
  promptRenameBeforeSaving?: boolean;
  initialFavoriteName?: string;
  onSave?: (name?: string) => void;
  onDownload?: (name?: string) => void;
  onDelete?: () => void;
}

/** Offers to keep a cook's settings in the app or on the cooker, or to forget them. Its owner does it and says how far it is. */
export function SaveFavoriteDrawer({
  isOpen,
  closeDrawer,
  isExistingFavorite = false,
  pageVariant,
  modelNumber = '',
  isSaving = false,
  isDownloading = false,
  error,
  showErrorIfExists = false,
  promptRenameBeforeSaving = false,
  initialFavoriteName = '',
  onSave,
  onDownload,
  ...rest
}: SaveFavoriteDrawerProps) {
  const isCooker = smartCookerTypes.includes(modelNumber);
  const isInApp = pageVariant === ScreenVariantEnum.Favorite;
  const close = useEffectEvent(closeDrawer);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  /** What somebody has written isn't asked for again when it couldn't be saved. */
  const [name, setName] = useState<string>();
  useFinished(isSaving || isDownloading, () => {
    if (!error) setName(undefined);
    if (showErrorIfExists) return;
    clearTimeout(timer.current);
    if (error) closeDrawer();
    else timer.current = setTimeout(() => close(), DONE_MS);
  });

  const askName = (act: SaveFavoriteDrawerProps['onSave']) => () => {
    if (!promptRenameBeforeSaving) return act?.();
    modalPortal.show('FavoriteNameModal', {
      initialName: initialFavoriteName,
      writtenName: name,
      onSet(next) {
        setName(next);
        act?.(next);
      },
    });
  };
  const place = { isExistingFavorite, isSaving, isDownloading };
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      size="small"
      overflowSize="large"
      headerVariant="header2"
      title={rest.title}
      subtitle={rest.subtitle}
      avatarIcon={rest.avatarIcon}
      avatarImage={rest.avatarImage}
      error={showErrorIfExists ? error : undefined}
      onClosed={closeDrawer}
    >
      {(!isExistingFavorite || (isCooker && !isInApp)) && (
        <SaveRow {...place} isDone={rest.isSaved} onPress={askName(onSave)} />
      )}
      {isCooker && (!isExistingFavorite || isInApp) && (
        <DownloadRow {...place} isDone={rest.isDownloaded} onPress={askName(onDownload)} />
      )}
      {isExistingFavorite && <DeleteRow pageVariant={pageVariant} {...rest} />}
    </DeprecatedDrawer>
  );
}

interface RowProps {
  isExistingFavorite: boolean;
  isSaving: boolean;
  isDownloading: boolean;
  isDone?: boolean;
  onPress: () => void;
}

function SaveRow({ isExistingFavorite, isSaving, isDone = false, onPress }: RowProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'saveFavoriteDrawer' });
  const getText = () => {
    if (!isExistingFavorite) return t(isDone ? 'savedSuccessfully' : 'saveToFavorites');
    if (isDone) return t('saved');
    return t(isSaving ? 'saving' : 'saveToAppFavorites');
  };
  const icon = isDone ? 'check' : 'addCircle';
  return (
    <Row
      text={getText()}
      icon={isExistingFavorite ? icon : 'favoritesOff'}
      color={isDone ? 'primary' : 'text'}
      isBusy={isSaving}
      onPress={isDone ? undefined : onPress}
    />
  );
}

function DownloadRow({ isExistingFavorite, isDownloading, isDone = false, onPress }: RowProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'saveFavoriteDrawer' });
  const getText = () => {
    if (isDone) return t('downloadedSuccessfully');
    return t(isExistingFavorite && isDownloading ? 'downloading' : 'downloadToAppliance');
  };
  return (
    <Row
      text={getText()}
      icon={isExistingFavorite && isDone ? 'check' : 'arrowDownCircle'}
      color={isDone ? 'primary' : 'text'}
      isBusy={isDownloading}
      onPress={isDone ? undefined : onPress}
    />
  );
}

function DeleteRow({
  pageVariant,
  isDeleting = false,
  deviceName = '',
  onDelete,
}: Pick<SaveFavoriteDrawerProps, 'pageVariant' | 'isDeleting' | 'deviceName' | 'onDelete'>) {
  const { t } = useTranslation('portal', { keyPrefix: 'saveFavoriteDrawer' });
  const { t: ask } = useTranslation('portal', { keyPrefix: 'deleteFavoriteModal' });
  const confirm = () =>
    modalPortal.show('InfoModal', {
      size: 'small',
      title: ask('title'),
      description:
        pageVariant === ScreenVariantEnum.Device
          ? ask('description', { deviceName })
          : ask('descriptionAppFavorites'),
      buttons: [
        { text: ask('cancel'), closeOnPress: true },
        {
          text: ask('delete'),
          color: 'textDestructionPrimary',
          closeOnPress: true,
          onPress: () => onDelete?.(),
        },
      ],
    });
  const text = pageVariant === ScreenVariantEnum.Favorite ? 'delete' : 'deleteFromAppliance';
  return (
    <Row
      text={t(isDeleting ? 'deleting' : text)}
      icon="closeCircle"
      color="danger"
      isBusy={isDeleting}
      onPress={confirm}
    />
  );
}

interface ActionRowProps {
  text: string;
  icon: DeprecatedIconProps['name'];
  color: ColorName;
  isBusy: boolean;
  /** Without it the row only tells. */
  onPress?: () => void;
}

function Row({ text, icon, color, isBusy, onPress }: ActionRowProps) {
  const { colors } = useTheme();
  const styles = useStyles();
  return (
    <DeprecatedListItem
      description={text}
      color={color}
      hasPadding={true}
      onPress={isBusy ? undefined : onPress}
      actionElement={
        isBusy ? (
          <Spinner color={colors[color]} style={styles.icon} />
        ) : (
          <DeprecatedIcon name={icon} size={ICON_SIZE} color={color} />
        )
      }
    />
  );
}

const ICON_SIZE = 24;

const useStyles = makeStyles(() => ({
  icon: { width: ICON_SIZE, height: ICON_SIZE },
}));
