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
  /** A preset. */
  Calculator: 'calculator',
  /** A favourite on an appliance. */
  Device: 'device',
  /** A favourite in the app. */
  Favorite: 'favorite',
} as const;
export type ScreenVariantEnum = (typeof ScreenVariantEnum)[keyof typeof ScreenVariantEnum];

/** How long the drawer shows a success before it closes. */
const SUCCESS_MS = 1000;

export interface SaveFavoriteDrawerProps extends Pick<DrawerProps, 'title' | 'subtitle'> {
  isOpen?: boolean;
  closeDrawer: () => void;
  /** Whether the settings are already saved as a favourite. `pageVariant` says where. */
  isExistingFavorite?: boolean;
  pageVariant?: ScreenVariantEnum;
  avatarIcon?: DrawerProps['avatarIcon'];
  avatarImage?: DrawerProps['avatarImage'];
  modelNumber?: string;
  /** Name of the appliance, for the question before a favourite is deleted. */
  deviceName?: string;
  isSaving?: boolean;
  isSaved?: boolean;
  isDownloading?: boolean;
  isDownloaded?: boolean;
  isDeleting?: boolean;
  error?: string;
  /** Whether errors are shown. The drawer then stays open until the user closes it. */
  showErrorIfExists?: boolean;
  /** Whether the drawer asks for a name before saving or downloading. It passes the name to the callback. */
  promptRenameBeforeSaving?: boolean;
  initialFavoriteName?: string;
  onSave?: (name?: string) => void;
  onDownload?: (name?: string) => void;
  onDelete?: () => void;
}

/**
 * Offers to save a cook's settings in the app or on the cooker, or to delete them. The parent does the work and passes
 * the progress.
 */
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
  /** Name that the user typed last. It is kept after a failure, so that the user needn't type it again. */
  const [name, setName] = useState<string>();
  useFinished(isSaving || isDownloading, () => {
    if (!error) setName(undefined);
    if (showErrorIfExists) return;
    clearTimeout(timer.current);
    if (error) closeDrawer();
    else timer.current = setTimeout(() => close(), SUCCESS_MS);
  });

  const withFavoriteName = (save: SaveFavoriteDrawerProps['onSave']) => () => {
    if (!promptRenameBeforeSaving) return save?.();
    modalPortal.show('FavoriteNameModal', {
      initialName: initialFavoriteName,
      writtenName: name,
      onSet(next) {
        setName(next);
        save?.(next);
      },
    });
  };
  const rowProps = { isExistingFavorite, isSaving, isDownloading };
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
        <SaveRow {...rowProps} isDone={rest.isSaved} onPress={withFavoriteName(onSave)} />
      )}
      {isCooker && (!isExistingFavorite || isInApp) && (
        <DownloadRow {...rowProps} isDone={rest.isDownloaded} onPress={withFavoriteName(onDownload)} />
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
  /** If undefined, the row only shows a status. */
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
