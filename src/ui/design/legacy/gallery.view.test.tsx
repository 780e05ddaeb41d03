import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { Switch } from '@/ui/design/legacy/Switch';
import { UnmanagedTooltip } from '@/ui/design/legacy/tooltip/UnmanagedTooltip';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { provideThemeType } from '@/ui/design/theme/themeType';

const GALLERY = '../../../../.cache/gallery';
const press = () => undefined;

function Page({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <ScrollView
      style={{ backgroundColor: colors.surfacePrimaryCard }}
      contentContainerStyle={{ padding: 8, gap: 8 }}
    >
      {children}
    </ScrollView>
  );
}

const onOff = [
  { icon: 'off', color: 'bgMain' },
  { icon: 'on', color: 'bgMain' },
] as const;

const views = {
  buttons: (
    <Page>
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
    </Page>
  ),
  rows: (
    <Page>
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
    </Page>
  ),
  tooltips: (
    <Page>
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
    </Page>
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

const cases = Object.keys(views).flatMap((name) =>
  (['dark', 'light'] as const).flatMap((theme) => [1, 2].map((size) => ({ name, theme, size }))),
);

/** Animated views have their opacity in an attribute. */
const isFading = () =>
  [...document.querySelectorAll<HTMLElement>('div[style]')].some(
    ({ style }) => style.opacity && Number(style.opacity) < 1,
  );

/** Look at the pictures after you changed a control. */
test.each(cases)('no text is cut off: $name, $theme, text size $size', async ({ name, theme, size }) => {
  provideThemeType({ get: () => theme, set: press, subscribe: () => press });
  setTextSize(size);
  renderView(views[name as keyof typeof views]);
  await expect.poll(() => document.querySelectorAll('[dir="auto"]').length).toBeGreaterThan(3);
  enlargeTexts(size);
  await expect.poll(isFading).toBe(false);
  await page.screenshot({ path: `${GALLERY}/${name}-${theme}-${size}.png` });
  expect(findCutTexts()).toEqual([]);
});
