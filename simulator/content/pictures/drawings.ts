/*
 * Collects the generated pictures of the simulator in one table, from file name to drawing. Food
 * and appliances come from the picture kit and the neighbouring modules; here they are scaled,
 * placed on tableware and wrapped as photos with `onTable`, as small squares with `icon` or as
 * single-colour symbols with `tinted`. The groups are spread into `drawings` at the end, where a
 * later group would replace an earlier picture of the same name. A name that isn't in the table
 * yields `undefined`, which the type makes callers handle.
 */
import { cooker, dockedProbeLooks, hub, oven } from '../../../scripts/pictures/kit/appliances.ts';
import {
  fill,
  line,
  type Picture,
  picture,
  place,
  type Shape,
} from '../../../scripts/pictures/kit/drawing.ts';
import * as kit from '../../../scripts/pictures/kit/food.ts';
import { materials } from '../../../scripts/pictures/kit/palette.ts';
import { carrot, leek } from '../../../scripts/pictures/kit/things.ts';
import type { Drawing } from '../../../src/assets/icons/drawing.ts';
import { kitchenDrawings } from '../../../src/assets/icons/kitchen.ts';
import { olderKitchenDrawings } from '../../../src/assets/icons/older/kitchen.ts';
import { tabBarDrawings } from '../../../src/assets/icons/tabBar.ts';
import { board, bowl, onTable, plate, tray } from './dishes.ts';
import {
  carrotSlice,
  chickpea,
  cookie,
  grain,
  inRows,
  leaf,
  lemon,
  mushroom,
  pizza,
  potato,
  roll,
  scatter,
  sprig,
  stewMeat,
  toasted,
} from './foods.ts';
import { greetingPictures } from './greetings.ts';
import { phoneScreens } from './phoneScreens.ts';
import { presetPictures } from './presetFoods.ts';
import { stepPictures } from './stepPictures.ts';
import { toolPictures } from './tools.ts';

/**
 * The keys are the recipe ids that the home feed uses, and they also serve as file names, as in
 * `media/dill-salmon.jpg`. Later arguments lie on top: the mushrooms of the risotto are scattered
 * over the grains. The potatoes are spread in a circle of 176 and then stretched by 1.55 to about
 * 273 sideways, which fills the tray within its 306. The pizza reaches about 236 downwards at
 * scale 1.06, past the edge of the board but still inside the picture's 270.
 */
const recipes = {
  'beef-stew': onTable(
    '#B7C4B1',
    bowl('#7A3A22', ...scatter([stewMeat, carrotSlice, stewMeat, leaf], 26, 172, 1.35)),
  ),
  'pork-goulash': onTable('#C4B7A4', bowl('#A83E1B', ...scatter([stewMeat, stewMeat, leaf], 22, 170, 1.35))),
  'mushroom-risotto': onTable(
    '#D9B99B',
    bowl('#EFDDB2', ...scatter([grain], 90, 186), ...scatter([mushroom, leaf, mushroom], 15, 150, 1.3)),
  ),
  'chicken-stock': onTable(
    '#A9BFC4',
    bowl(
      '#E5B04E',
      ...scatter([carrotSlice, leaf], 17, 168, 1.1),
      place(leek, 30, 10, { turn: 62, scale: 1.8 }),
    ),
  ),
  'chickpea-curry': onTable(
    '#C7B6CF',
    bowl('#D97A1E', ...scatter([chickpea, chickpea, chickpea, leaf], 60, 182, 1.25)),
  ),
  'roast-chicken': onTable(
    '#C9D3C0',
    tray(
      place(kit.chicken, 0, -10, { scale: 3 }),
      place(lemon, -236, 120, { scale: 1.5 }),
      place(lemon, 238, -120, { scale: 1.5 }),
      place(sprig, 238, 90, { turn: 24 }),
    ),
  ),
  'ribeye-steak': onTable(
    '#8FA09A',
    board(place(kit.steak('rare'), -30, 0, { scale: 3.2 }), place(sprig, 250, -10, { turn: 12, scale: 1.5 })),
  ),
  'dill-salmon': onTable(
    '#BBD0D6',
    plate(
      place(kit.salmon, 0, -6, { scale: 2.3 }),
      place(lemon, 96, 120, { scale: 1.2 }),
      place(sprig, -80, 120, { turn: 76 }),
    ),
  ),
  'maple-salmon': onTable(
    '#D8C3A5',
    plate(
      place(kit.salmon, -20, -50, { scale: 1.9 }),
      place(kit.salmon, 30, 70, { scale: 1.9 }),
      place(sprig, 150, -60, { turn: 20 }),
    ),
  ),
  'pulled-pork': onTable(
    '#C8A78A',
    board(place(kit.roast('well'), -30, 0, { scale: 3.2 }), place(sprig, 256, 20, { scale: 1.4 })),
  ),
  'margherita-pizza': onTable('#A7B8A0', board(place(pizza, 0, 0, { scale: 1.06 }))),
  'chocolate-chip-cookies': onTable('#D5C2A8', tray(...inRows(cookie, 4, 3, 128))),
  'rosemary-potatoes': onTable(
    '#B9C7CF',
    tray(
      place(scatter([potato], 21, 176), 0, 0, { scale: [1.55, 1] }),
      place(sprig, -150, 20, { turn: 40 }),
      place(sprig, 170, -30, { turn: -50 }),
    ),
  ),
  'salmon-bagel': onTable(
    '#D3C9D8',
    plate(
      place(kit.bagel, 0, 20, { scale: 2.3 }),
      place(kit.salmon, 0, -40, { scale: 1.3 }),
      place(sprig, 134, 96, { turn: 60, scale: 0.8 }),
    ),
  ),
  'milk-rolls': onTable('#B4C3C9', tray(...inRows(roll, 4, 2, 140))),
};

/**
 * The square reaches 80 from its centre in each direction, so `scale` has to bring the food below
 * that. The pizza extends 223 downwards, which 0.33 reduces to about 74.
 */
const icon = (food: Shape, scale = 1) => picture(160, 160, place(food, 0, 0, { scale }));

/**
 * The scales even out foods that are drawn at very different sizes: a cookie is enlarged by 1.3,
 * while a whole bowl shrinks to 0.3. Pieces in a bowl are scattered at an increased scale to make
 * up for that. A chickpea ends up at 2 × 0.3, or 0.6 of its drawn size, and stays recognisable.
 * The tips of the home feed refer to `ico_beef` and `ico_poultry` by name.
 */
const icons = {
  ico_beef: icon(kit.steak('rare')),
  ico_pork: icon(kit.roast('well')),
  ico_poultry: icon(kit.chicken, 0.9),
  ico_wings: icon(kit.drumstick, 0.9),
  ico_fish: icon(kit.fish, 0.95),
  ico_salmon: icon(kit.salmon),
  ico_egg: icon(kit.egg, 1.7),
  ico_bread: icon(kit.bread, 1.2),
  ico_vegetables: icon(carrot, 1.4),
  ico_potato: icon(potato, 1.7),
  ico_cookie: icon(cookie, 1.3),
  ico_pizza: icon(pizza, 0.33),
  ico_rice: icon(bowl('#EFE3C4', ...scatter([grain], 60, 180, 1.4)), 0.3),
  ico_beans: icon(bowl('#D9A24E', ...scatter([chickpea], 24, 170, 2)), 0.3),
};

/**
 * A bowl with its shadow reaches 260 from the centre, and 0.3 brings that to 78, just inside the
 * 80 of the icon. Without `food`, only the coloured contents are visible.
 */
const soup = (colour: string, ...food: Shape) => icon(bowl(colour, ...food), 0.3);

/** Pictures for manual cooks: a typical dish for each mode of the cooker. */
const cookerModes = {
  ico_Pressure_01: soup('#7A3A22', ...scatter([stewMeat, carrotSlice, leaf], 14, 160, 2)),
  ico_SearSaute_01: icon(kit.steak('medium')),
  ico_Steam_01: soup('#CFE3E8', ...scatter([carrotSlice, leaf], 14, 160, 2)),
  ico_SlowCook_01: soup('#D97A1E', ...scatter([chickpea, leaf], 22, 170, 2)),
  ico_SousVide_01: icon(kit.egg, 1.7),
  ico_KeepWarm_01: soup('#E5B04E'),
  ico_Ferment_01: soup('#F6F1E4', place(leaf, 0, 0, { scale: 3 })),
  ico_Sterilize_01: soup('#9CCBDD'),
};

/** Pictures of the appliance models. */
const appliances = {
  ico_cooker: icon(cooker(), 0.7),
  ico_hub: icon(hub({ probes: dockedProbeLooks.third }), 0.65),
  ico_oven: icon(oven(), 0.65),
};

/**
 * App icons have their origin in the top left corner, pictures in the centre; moving by -128, half
 * of 256, makes the two agree. Areas and strokes are each optional, and a missing one adds no
 * part. Strokes come second, so they lie over the areas. The black is only a placeholder for the
 * colour in which the symbol is later shown.
 */
const tinted = ({ fill: areas, line: strokes }: Drawing) =>
  picture(
    256,
    256,
    place(
      [...(areas ? [fill('#000', areas)] : []), ...(strokes ? [line('#000', 16, strokes)] : [])],
      -128,
      -128,
    ),
  );

/** Icons of the Recipes tab, which are shown in the colour of the texts. */
const categories = {
  ico_category_cooker: tinted(olderKitchenDrawings.smartCooker),
  ico_category_hub: tinted(kitchenDrawings.thermometer),
  ico_category_oven: tinted(kitchenDrawings.miniOven),
  ico_all_recipes_01: tinted(tabBarDrawings.recipesInactive),
};

/** Meat in each doneness. */
const cuts = Object.fromEntries(
  (['rare', 'medium', 'well'] as const).map((doneness) => [
    `img_${doneness}`,
    onTable(materials.white.base, [place(kit.steak(doneness), 0, 0, { scale: 4 })]),
  ]),
);

/**
 * Maps the six doneness names in the file names to the three looks that are drawn, so neighbouring
 * steps share a picture: `img_st_medrare_03` shows the same rare steak as `img_st_rare_03`. `as
 * const` keeps the values as literal types; as plain strings they would lose the link to the three
 * looks. Each name yields ten pictures in `guide`, 60 in total, and the salmon looks the same in
 * all six.
 */
const done = {
  rare: 'rare',
  medrare: 'rare',
  med: 'medium',
  medwell: 'medium',
  welldone: 'well',
  bbqtender: 'well',
} as const;

/** Pictures of the temperature guide: each food cut open in each doneness, and the icons of the foods. */
const guide = {
  ...Object.fromEntries(
    Object.entries(done).flatMap(([name, doneness]) => [
      ...['st', 'po_chop', 'la_chop', 'vl_chop', 'brg'].map((food) => [
        `img_${food}_${name}_03`,
        icon(kit.steak(doneness)),
      ]),
      ...['be_ro', 'po_ro', 'la_ro', 'vl_ro'].map((food) => [
        `img_${food}_${name}_03`,
        icon(kit.roast(doneness)),
      ]),
      [`img_salmon_${name}_03`, icon(kit.salmon)],
    ]),
  ),
  ico_pu_05: icon(kit.chicken, 0.9),
  ico_pu_tu_05: icon(kit.drumstick, 0.9),
  ico_me_be_05: icon(kit.steak('rare')),
  ico_me_po_05: icon(kit.roast('well')),
  ico_me_la_05: icon(kit.steak('medium')),
  ico_me_vl_05: icon(kit.roast('medium')),
  ico_me_be_ground_05: icon(kit.steak('well')),
  ico_sf_fi_05: icon(kit.fish, 0.95),
};

/** Bread and bagels in all shades of toasting, from pale to nearly black. */
const toast = Object.fromEntries(
  ['#F3E2B3', '#EBC988', '#D9A057', '#AE6A2E', '#6A3B1E'].flatMap((crumb, index) => [
    [`img_toast_shade${index + 1}_01`, icon(toasted(kit.bread, crumb), 1.2)],
    [`img_bagel_shade${index + 1}_01`, icon(toasted(kit.bagel, crumb), 0.9)],
  ]),
);

/**
 * The keys equal the ids in `videos.ts` and the `illustration` values of the help questions, and
 * banners of the home feed use them too. Rename them in all these places at once.
 */
const help = {
  'first-cook': onTable('#B7C4B1', [place(cooker(), 0, 10, { scale: 2.3 })]),
  'place-probe': onTable('#C9B9A6', [place(hub({ probes: dockedProbeLooks.third }), 0, 0, { scale: 2.4 })]),
  'mini-oven': onTable(materials.steel.base, [place(oven(), 0, 0, { scale: 2.4 })]),
};

/** Pictures that the media host generates, by file name without extension. */
export const drawings: Record<string, Picture | undefined> = {
  ...recipes,
  ...stepPictures,
  ...phoneScreens,
  ...toolPictures,
  ...icons,
  ...cookerModes,
  ...appliances,
  ...categories,
  ...greetingPictures,
  ...presetPictures,
  ...cuts,
  ...guide,
  ...toast,
  ...help,
};
