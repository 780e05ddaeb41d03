/*
 * Renders controls in several themes and text sizes and expects `findLayoutFaults` to report
 * nothing. Drawers are checked one at a time, buttons and alerts together on one long page. The
 * appearance is set before each rendering, and the check starts only once some content is visible.
 */
import { ScrollView } from 'react-native';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { type Appearance, appearances, findLayoutFaults, setAppearance } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { Alert } from '@/ui/design/controls/Alert';
import { variantStyleMap } from '@/ui/design/controls/alertVariants';
import { Button } from '@/ui/design/controls/Button';
import { variantColorMap } from '@/ui/design/controls/buttonStyles';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { ListItemOverline } from '@/ui/design/controls/ListItemOverline';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/**
 * Each entry is a whole drawer, and its key becomes part of the name under which it is checked.
 * Together they cover the hero as icon, animation and illustration, with and without buttons and
 * content.
 */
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

/**
 * Two cases for each drawer, dark at normal size and light at double size, so three drawers give
 * six tests. A new entry in `drawers` is included without a change here.
 */
const cases = Object.keys(drawers).flatMap((name): (Appearance & { name: string })[] => [
  { name, theme: 'dark', size: 1 },
  { name, theme: 'light', size: 2 },
]);

/** These tests also save screenshots of all controls. Look at them after changing a control. */
test.each(cases)('no text is cut off: $name, $theme, text size $size', async ({ name, ...look }) => {
  setAppearance(look);
  renderView(drawers[name as keyof typeof drawers]);
  await expect.element(page.getByRole('heading')).toBeVisible();
  expect(await findLayoutFaults(`drawer-${name}`, look)).toEqual([]);
});

/**
 * `Object.keys` returns plain strings. The cast keeps the variants' names as types, so they can be
 * passed as `variant`.
 */
const keysOf = <T extends object>(table: T) => Object.keys(table) as (keyof T)[];

/**
 * Shows every variant in the two style maps, so a new one is included by itself. The button's
 * index chooses the rest: sizes repeat in threes, odd ones get the long French label, and those
 * from index 13 on are disabled.
 */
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

test.each(appearances)(
  'no text of a button or an alert is cut off: $theme, text size $size',
  async (appearance) => {
    // The page grows with the text: at size 2 it is 3000 px high, which leaves room for the larger
    // controls.
    await page.viewport(390, appearance.size * 1500);
    setAppearance(appearance);
    renderView(<ButtonsAndAlerts />);
    await expect.element(page.getByText('Connexion faible').first()).toBeVisible();
    expect(await findLayoutFaults('buttonsAndAlerts', appearance)).toEqual([]);
    // The viewport outlasts the rendered view, so set the usual height again for what runs next.
    await page.viewport(390, 844);
  },
);
