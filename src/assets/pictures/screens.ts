// Written by scripts/pictures/make.ts.
import _bagel_cut_side_up from './screens/bagel_cut_side_up.svg';
import _controls_play_circle from './screens/controls/play_circle.svg';
import _controls_scale from './screens/controls/scale.svg';
import _empty_place_holder from './screens/empty/place_holder.svg';
import _empty_thumbnailMissing from './screens/empty/thumbnailMissing.svg';
import _example_icon from './screens/example/icon.svg';
import _example_light from './screens/example/light.svg';
import _example_recipe from './screens/example/recipe.svg';
import _example_weight from './screens/example/weight.svg';
import _logo_full from './screens/logo_full.svg';
import _logo_nb from './screens/logo_nb.svg';
import _mask from './screens/mask.svg';
import _probe from './screens/probe.svg';
import _probe_error from './screens/probe_error.svg';
import _probe_filled from './screens/probe_filled.svg';
import _process_manual from './screens/process/manual.svg';
import _shops_instacart from './screens/shops/instacart.svg';
import _shops_walmart from './screens/shops/walmart.svg';
import _splash_icon from './screens/splash_icon.svg';
import _tabBar_cookControlActive from './screens/tabBar/cookControlActive.svg';
import _tabBar_cookControlInactive from './screens/tabBar/cookControlInactive.svg';
import _tabBar_homeActive from './screens/tabBar/homeActive.svg';
import _tabBar_homeInactive from './screens/tabBar/homeInactive.svg';
import _tabBar_moreActive from './screens/tabBar/moreActive.svg';
import _tabBar_moreInactive from './screens/tabBar/moreInactive.svg';
import _tabBar_recipesActive from './screens/tabBar/recipesActive.svg';
import _tabBar_recipesInactive from './screens/tabBar/recipesInactive.svg';
import _tagsPointerTail from './screens/tagsPointerTail.svg';

export const screens = {
  'bagel_cut_side_up': _bagel_cut_side_up,
  'controls/play_circle': _controls_play_circle,
  'controls/scale': _controls_scale,
  'empty/place_holder': _empty_place_holder,
  'empty/thumbnailMissing': _empty_thumbnailMissing,
  'example/icon': _example_icon,
  'example/light': _example_light,
  'example/recipe': _example_recipe,
  'example/weight': _example_weight,
  'logo_full': _logo_full,
  'logo_nb': _logo_nb,
  'mask': _mask,
  'probe': _probe,
  'probe_error': _probe_error,
  'probe_filled': _probe_filled,
  'process/manual': _process_manual,
  'shops/instacart': _shops_instacart,
  'shops/walmart': _shops_walmart,
  'splash_icon': _splash_icon,
  'tabBar/cookControlActive': _tabBar_cookControlActive,
  'tabBar/cookControlInactive': _tabBar_cookControlInactive,
  'tabBar/homeActive': _tabBar_homeActive,
  'tabBar/homeInactive': _tabBar_homeInactive,
  'tabBar/moreActive': _tabBar_moreActive,
  'tabBar/moreInactive': _tabBar_moreInactive,
  'tabBar/recipesActive': _tabBar_recipesActive,
  'tabBar/recipesInactive': _tabBar_recipesInactive,
  'tagsPointerTail': _tagsPointerTail,
} as const;
