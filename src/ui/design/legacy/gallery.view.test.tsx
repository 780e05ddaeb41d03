/*
 * Lays out the older controls in fixed sample states and hands them to `testGallery` under the
 * name `older`. The entries cover buttons and switches, list rows, tooltips and a dialog. All
 * elements are created once, when the module loads, and their looks are chosen by the props given
 * here. The French texts also bring accents and long labels into the layouts.
 */
import { View } from 'react-native';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { Switch } from '@/ui/design/legacy/Switch';
import { UnmanagedTooltip } from '@/ui/design/legacy/tooltip/UnmanagedTooltip';
import { Typography } from '@/ui/design/theme/Typography';

/**
 * The disabled row gets this handler as well, so that its look comes from `disabled` and not from
 * a missing `onPress`.
 */
const press = () => undefined;

/**
 * Two switches share these entries. The one among the buttons sets `pressedIndex` to 1, which is
 * the entry `on`, while the one in the row leaves it out. `as const` keeps the names as literal
 * types instead of widening them to `string`.
 */
const onOff = [
  { icon: 'off', color: 'bgMain' },
  { icon: 'on', color: 'bgMain' },
] as const;

/**
 * The button grid combines three variants with two colours, so it has six buttons, and another
 * variant in the array adds a row of two. Both tooltips set `isVisible`, so they need no press to
 * appear. The dialog has a description, a warning and an error at the same time, so all of them
 * must fit together.
 */
const views = {
  buttons: (
    <GalleryPage>
      {(['contained', 'outlined', 'text'] as const).map((variant) => (
        <View key={variant} style={{ flexDirection: 'row', gap: 8 }}>
          {(['primary', 'danger'] as const).map((color) => (
            <DeprecatedButton key={color} size="medium" variant={variant} color={color} icon="time">
              cuire
            </DeprecatedButton>
          ))}
        </View>
      ))}
      <DeprecatedButton loading={true}>enregistrer les modifications</DeprecatedButton>
      <DeprecatedButton disabled={true}>annuler</DeprecatedButton>
      <DeprecatedButton size="small">fermer</DeprecatedButton>
      <Switch icons={onOff} pressedIndex={1} backgroundColor="primary" />
      <Switch
        variant="wrap-text"
        icons={[
          { text: 'Afficher', color: 'bgMain' },
          { text: 'Masquer', color: 'bgMain' },
        ]}
      />
    </GalleryPage>
  ),
  rows: (
    <GalleryPage>
      <DeprecatedListItem
        title="Appareil"
        description="Thermomètre du chalet"
        hasArrow={true}
        onPress={press}
      />
      <DeprecatedListItem
        hasTopBorder={true}
        description="Version"
        actionTitle="12.04.2"
        actionTitleSelectable={true}
      />
      <DeprecatedListItem
        hasTopBorder={true}
        hasPadding={true}
        description="Mode Wi-Fi"
        subDescription="Votre base est *connectée* au réseau de la maison"
        numberOfLines={3}
        actionElement={<Switch icons={onOff} />}
      />
      <DeprecatedListItem disabled={true} description="Mise à jour" hasArrow={true} onPress={press} />
    </GalleryPage>
  ),
  tooltips: (
    <OverlayHost>
      <GalleryPage>
        <View style={{ marginTop: 250, alignSelf: 'flex-start' }}>
          <UnmanagedTooltip isVisible={true} body="Touchez ici pour ajouter un appareil compatible.">
            <Typography>Ajouter</Typography>
          </UnmanagedTooltip>
        </View>
        <View style={{ alignSelf: 'flex-end' }}>
          <UnmanagedTooltip isVisible={true} placement="outside-bottom" isCompact={true} buttonText="Copier">
            <Typography>12.04.2</Typography>
          </UnmanagedTooltip>
        </View>
      </GalleryPage>
    </OverlayHost>
  ),
  dialog: (
    <ModalComponent
      title="Retirer la sonde"
      description="Voulez-vous vraiment retirer cette sonde? Les cuissons en cours continueront sur votre appareil."
      warning="Cette action est irréversible."
      error="Échec du retrait. Veuillez réessayer."
      buttons={[{ text: 'Annuler' }, { text: 'Retirer la sonde', color: 'danger' }]}
    />
  ),
};

// The whole object is passed, so a new entry in `views` needs no change here.
testGallery({ name: 'older', views });
