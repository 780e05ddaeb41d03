// Written by scripts/pictures/make.ts.
import _TP21_TP21_6_WIFI_frontView from './appliances/TP21/TP21-6-WIFI-frontView.svg';
import _TV11_TV11_frontView from './appliances/TV11/TV11-frontView.svg';
import _TV11_TV11_frontView_dark_screen from './appliances/TV11/TV11-frontView-dark-screen.svg';
import _TV11_airFryBasket from './appliances/TV11/airFryBasket.svg';
import _TV11_bakingPan from './appliances/TV11/bakingPan.svg';
import _TV11_crumbTray from './appliances/TV11/crumbTray.svg';
import _TV11_eggTray from './appliances/TV11/eggTray.svg';
import _TV11_glideRack from './appliances/TV11/glideRack.svg';
import _TV11_grillRack from './appliances/TV11/grillRack.svg';
import _TV11_muffinTray from './appliances/TV11/muffinTray.svg';
import _TV11_pizzaStone from './appliances/TV11/pizzaStone.svg';
import _TV11_wireRack from './appliances/TV11/wireRack.svg';
import _TV12_TV12_1_HUB_overhead from './appliances/TV12/TV12-1-HUB-overhead.svg';
import _TV12_TV12_1B_HUB_frontView from './appliances/TV12/TV12-1B-HUB-frontView.svg';
import _TV12_TV12_1B_HUB_overhead from './appliances/TV12/TV12-1B-HUB-overhead.svg';
import _TV12_TV12_1C_HUB_C446_overhead from './appliances/TV12/TV12-1C-HUB-C446-overhead.svg';
import _TV12_TV12_1C_HUB_CCG1_overhead from './appliances/TV12/TV12-1C-HUB-CCG1-overhead.svg';
import _TV12_TV12_1C_HUB_overhead from './appliances/TV12/TV12-1C-HUB-overhead.svg';
import _TV12_TV12_2B_HUB_overhead from './appliances/TV12/TV12-2B-HUB-overhead.svg';
import _TV12_TV12_2C_HUB_C446_overhead from './appliances/TV12/TV12-2C-HUB-C446-overhead.svg';
import _TV12_TV12_2C_HUB_CCG1_overhead from './appliances/TV12/TV12-2C-HUB-CCG1-overhead.svg';
import _TV12_TV12_2C_HUB_floatingOpen from './appliances/TV12/TV12-2C-HUB-floatingOpen.svg';
import _TV12_TV12_2C_HUB_overhead from './appliances/TV12/TV12-2C-HUB-overhead.svg';
import _TV12_TV12_3B_HUB_overhead from './appliances/TV12/TV12-3B-HUB-overhead.svg';
import _TV12_TV12_3B_HUB_sideView from './appliances/TV12/TV12-3B-HUB-sideView.svg';
import _TV12_TV12_3C_HUB_C446_overhead from './appliances/TV12/TV12-3C-HUB-C446-overhead.svg';
import _TV12_TV12_3C_HUB_CCG1_overhead from './appliances/TV12/TV12-3C-HUB-CCG1-overhead.svg';
import _TV12_TV12_3C_HUB_STP_R_overhead from './appliances/TV12/TV12-3C-HUB-STP-R-overhead.svg';
import _TV12_TV12_3C_HUB_STP_W_overhead from './appliances/TV12/TV12-3C-HUB-STP-W-overhead.svg';
import _TV12_TV12_3C_HUB_STR_B_overhead from './appliances/TV12/TV12-3C-HUB-STR-B-overhead.svg';
import _TV12_TV12_3C_HUB_STR_W_overhead from './appliances/TV12/TV12-3C-HUB-STR-W-overhead.svg';
import _TV12_TV12_3C_HUB_overhead from './appliances/TV12/TV12-3C-HUB-overhead.svg';
import _TV12_TV12_4C_HUB_C446_overhead from './appliances/TV12/TV12-4C-HUB-C446-overhead.svg';
import _TV12_TV12_4C_HUB_CCG1_overhead from './appliances/TV12/TV12-4C-HUB-CCG1-overhead.svg';
import _TV12_TV12_4C_HUB_overhead from './appliances/TV12/TV12-4C-HUB-overhead.svg';

export const appliances = {
  'TP21/TP21-6-WIFI-frontView': _TP21_TP21_6_WIFI_frontView,
  'TV11/TV11-frontView': _TV11_TV11_frontView,
  'TV11/TV11-frontView-dark-screen': _TV11_TV11_frontView_dark_screen,
  'TV11/airFryBasket': _TV11_airFryBasket,
  'TV11/bakingPan': _TV11_bakingPan,
  'TV11/crumbTray': _TV11_crumbTray,
  'TV11/eggTray': _TV11_eggTray,
  'TV11/glideRack': _TV11_glideRack,
  'TV11/grillRack': _TV11_grillRack,
  'TV11/muffinTray': _TV11_muffinTray,
  'TV11/pizzaStone': _TV11_pizzaStone,
  'TV11/wireRack': _TV11_wireRack,
  'TV12/TV12-1-HUB-overhead': _TV12_TV12_1_HUB_overhead,
  'TV12/TV12-1B-HUB-frontView': _TV12_TV12_1B_HUB_frontView,
  'TV12/TV12-1B-HUB-overhead': _TV12_TV12_1B_HUB_overhead,
  'TV12/TV12-1C-HUB-C446-overhead': _TV12_TV12_1C_HUB_C446_overhead,
  'TV12/TV12-1C-HUB-CCG1-overhead': _TV12_TV12_1C_HUB_CCG1_overhead,
  'TV12/TV12-1C-HUB-overhead': _TV12_TV12_1C_HUB_overhead,
  'TV12/TV12-2B-HUB-overhead': _TV12_TV12_2B_HUB_overhead,
  'TV12/TV12-2C-HUB-C446-overhead': _TV12_TV12_2C_HUB_C446_overhead,
  'TV12/TV12-2C-HUB-CCG1-overhead': _TV12_TV12_2C_HUB_CCG1_overhead,
  'TV12/TV12-2C-HUB-floatingOpen': _TV12_TV12_2C_HUB_floatingOpen,
  'TV12/TV12-2C-HUB-overhead': _TV12_TV12_2C_HUB_overhead,
  'TV12/TV12-3B-HUB-overhead': _TV12_TV12_3B_HUB_overhead,
  'TV12/TV12-3B-HUB-sideView': _TV12_TV12_3B_HUB_sideView,
  'TV12/TV12-3C-HUB-C446-overhead': _TV12_TV12_3C_HUB_C446_overhead,
  'TV12/TV12-3C-HUB-CCG1-overhead': _TV12_TV12_3C_HUB_CCG1_overhead,
  'TV12/TV12-3C-HUB-STP-R-overhead': _TV12_TV12_3C_HUB_STP_R_overhead,
  'TV12/TV12-3C-HUB-STP-W-overhead': _TV12_TV12_3C_HUB_STP_W_overhead,
  'TV12/TV12-3C-HUB-STR-B-overhead': _TV12_TV12_3C_HUB_STR_B_overhead,
  'TV12/TV12-3C-HUB-STR-W-overhead': _TV12_TV12_3C_HUB_STR_W_overhead,
  'TV12/TV12-3C-HUB-overhead': _TV12_TV12_3C_HUB_overhead,
  'TV12/TV12-4C-HUB-C446-overhead': _TV12_TV12_4C_HUB_C446_overhead,
  'TV12/TV12-4C-HUB-CCG1-overhead': _TV12_TV12_4C_HUB_CCG1_overhead,
  'TV12/TV12-4C-HUB-overhead': _TV12_TV12_4C_HUB_overhead,
} as const;
