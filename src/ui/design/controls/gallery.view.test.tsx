import { ScrollView } from 'react-native';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { type Look, looks, setLook, takePicture } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { Alert } from '@/ui/design/controls/Alert';
import { variantStyleMap } from '@/ui/design/controls/alertVariants';
import { Button } from '@/ui/design/controls/Button';
import { variantColorMap } from '@/ui/design/controls/buttonStyles';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { ListItemOverline } from '@/ui/design/controls/ListItemOverline';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

const drawers = {
  warning: (
    <DrawerComponent
      title="Sonde déconnectée"
      subtitle="Rapprochez la base de la sonde"
      heroIcon="caution"
      iconSize="medium"
      heroIconColor="textDestructiveSecondary"
      titleColor="textDestructiveSecondary"
      error="La connexion a échoué."
      buttons={[
        { children: 'Mettre fin à la cuisson', variant: 'destructivePrimary' },
        { children: 'Ignorer', variant: 'transparent' },
      ]}
    >
      <Alert variant="info" title="Astuce" body="Évitez les couvercles de métal." />
    </DrawerComponent>
  ),
  success: (
    <DrawerComponent
      title="Cuisson terminée"
      heroIcon="setupComplete"
      heroType="animation"
      roundedImage={true}
    >
      <ListItemOverline icon="thermometer" overline="Position 2" title="Grille coulissante" />
    </DrawerComponent>
  ),
  fault: (
    <DrawerComponent
      title="Sonde défectueuse"
      heroIcon="probeError"
      heroType="illustration"
      iconSize="large"
    />
  ),
};

const cases = Object.keys(drawers).flatMap((name): (Look & { name: string })[] => [
  { name, theme: 'dark', size: 1 },
  { name, theme: 'light', size: 2 },
]);

/** Look at the pictures after you changed a control. */
test.each(cases)('no text is cut off: $name, $theme, text size $size', async ({ name, ...look }) => {
  setLook(look);
  renderView(drawers[name as keyof typeof drawers]);
  await expect.element(page.getByRole('heading')).toBeVisible();
  expect(await takePicture(`drawer-${name}`, look)).toEqual([]);
});

const keysOf = <T extends object>(table: T) => Object.keys(table) as (keyof T)[];

function ButtonsAndAlerts() {
  const { colors } = useTheme();
  return (
    <ScrollView
      style={{ backgroundColor: colors.surfacePrimaryBackground }}
      contentContainerStyle={{ padding: 8, gap: 8 }}
    >
      {keysOf(variantStyleMap).map((variant) => (
        <Alert
          key={variant}
          variant={variant}
          title="Connexion faible"
          body="Move the hub closer to the probe."
          rightIcon={{ name: 'closeX', size: 16 }}
        />
      ))}
      {keysOf(variantColorMap).map((variant, index) => (
        <Button
          key={variant}
          variant={variant}
          size={(['default', 'large', 'mini'] as const)[index % 3]}
          disabled={index > 12}
        >
          {index % 2 ? 'Enregistrer dans les préréglages' : 'continue without connecting'}
        </Button>
      ))}
    </ScrollView>
  );
}

test.each(looks)('no button or alert cuts its text off: $theme, text size $size', async (look) => {
  await page.viewport(390, look.size * 1500);
  setLook(look);
  renderView(<ButtonsAndAlerts />);
  await expect.element(page.getByText('Connexion faible').first()).toBeVisible();
  expect(await takePicture('buttonsAndAlerts', look)).toEqual([]);
  await page.viewport(390, 844);
});
